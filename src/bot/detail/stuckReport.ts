import { map, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { NothingSentError } from '@/change/NothingSentError';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { Photo } from '@/component/picture/pickPhoto';
import { toast } from '@/component/toast/toast';
import { hosts, rawToken, readCreatedId, sendChange } from '@/network/request/requests';
import { isRecord } from '@/network/values';

export const contactKinds = ['email', 'phone', 'messenger'] as const;
export type ContactKind = (typeof contactKinds)[number];

interface StuckReport {
  orderId: string;
  /** Screenshots in display order. */
  images: Photo[];
  contactKind: ContactKind;
  contact: string;
  description: string;
}

const maxMegabytes = 5;
/** The server's error code for an image that it rejects. */
const notUploaded = -20_003;
const lockPrefix = 'stuckReport';

/** Allows one report per bot at a time. */
export const reportLockKey = (orderId: string) => `${lockPrefix}/${orderId}`;

const reportErrorText = (error: unknown) => {
  if (error instanceof NothingSentError) return error.message;
  return isRecord(error) && error.code === notUploaded
    ? $st('grid_order_stuck_report_failed_image_upload')
    : $st('grid_order_stuck_report_failed');
};

const showOutcome = (outcome: ChangeOutcome) => {
  if (outcome.status === 'accepted') toast($st('grid_order_stuck_report_done'));
  if (outcome.status === 'rejected') toast(reportErrorText(outcome.error));
  if (outcome.status === 'unknown') toast($st('grid_order_stuck_report_failed_timeout'), 4000);
};

/** Error text for the first missing or invalid value. */
export const problemOfReport = ({ images, contact, description }: StuckReport): string | undefined => {
  if (!images.length) return $st('grid_order_stuck_image_required');
  if (!contact.trim()) return $st('grid_order_stuck_error_empty_contact');
  if (!description.trim()) return $st('grid_order_stuck_error_empty_description');
  if (images.some(({ size }) => size > maxMegabytes * 1024 * 1024))
    return $st('grid_order_stuck_file_size', { num: maxMegabytes });
  return undefined;
};

/** Reports a stuck bot to support: uploads the screenshots, then sends the text. */
export const reportStuckOrder = (submittedReport: StuckReport) =>
  change({
    lockKey: reportLockKey(submittedReport.orderId),
    kind: 'bot.report',
    choice: submittedReport,
    precondition: noPrecondition('sends a message'),
    // Images are large, and their sizes are enough to distinguish them.
    dedupeBy: ({ images, ...texts }) => [texts, images.map(({ size }) => size)],
    steps: async ({ orderId, images, contactKind, contact, description }, { send }) => {
      const url = `${hosts().TRADE_HOST}/feedback/`;
      const resources: string[] = [];
      for (const { data } of images)
        resources.push(
          await send(
            (requestId) =>
              sendChange(`${url}resources/`, { image: data }, { ...rawToken, once: requestId }).pipe(
                map((response) => readCreatedId('resource_id')(response).resource_id),
              ),
            // Images and reports can't be queried, so the outcome stays unknown after a lost response.
            () => of(undefined),
          ),
        );
      const body = {
        resources,
        description: description.trim(),
        hm_order_id: orderId,
        contact_type: contactKind,
        contact: contact.trim(),
      };
      return await send(
        (requestId) => sendChange(url, body, { ...rawToken, once: requestId }),
        () => of(undefined),
      );
    },
    onOutcome: showOutcome,
  });
