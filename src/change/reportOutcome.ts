import type { Subscription } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { showSuccessBanner, type SuccessMessage } from '@/component/banner/showSuccessBanner';
import { showErrorToast, toast } from '@/component/toast/toast';

/**
 * - `done`: number of requests of this change that were accepted before it ended.
 * - `isEarlier`: an earlier request, whose response was lost, had succeeded. Nothing more was sent.
 * - `stopped`: the change ended without an error, for example because the user declined a question. `isLeft`: the user left the
 *   page before answering all of them.
 * - `unknown`: the response was lost, and the server's records don't show the result. `isReportedLater`: the app goes on
 *   searching, and reports the result, see `trackRequests`.
 */
export type ChangeOutcome<Reply = unknown> =
  | { status: 'accepted'; reply: Reply; isEarlier?: true }
  | { status: 'rejected'; error: unknown; done: number }
  | { status: 'stopped'; done: number; isLeft?: true }
  | { status: 'unknown'; done: number; isReportedLater?: true };

/** Also true if the outcome is unknown, as a retry could repeat the change. */
export const mayHaveSucceeded = ({ status }: ChangeOutcome): boolean =>
  status === 'accepted' || status === 'unknown';

let openNotice: Subscription | undefined;
/** Unknown outcomes share one notice until the user has read it. */
const showUnknown = (record: SuccessMessage['next']) => {
  const isOpen = openNotice?.closed === false;
  const notice = isOpen
    ? $st('change_unknown_several')
    : { content: $st('change_unknown'), ...(record && { next: record }) };
  // The second argument is the key by which a later notice replaces this one.
  openNotice = showPersistentNotice(notice, 'unanswered');
};

/**
 * Shows the outcome of a change, and nothing if the user cancelled. `accepted`: what to show on success. `record`: link to where
 * the user can check an unknown outcome.
 */
export const reportOutcome =
  (accepted?: string | SuccessMessage, record?: SuccessMessage['next']) =>
  (outcome: ChangeOutcome): void => {
    if (outcome.status === 'accepted') {
      if (outcome.isEarlier) toast($st('change_earlier'), 6000);
      else if (typeof accepted === 'object') showSuccessBanner(accepted);
      else if (accepted) toast(accepted);
    }
    if (outcome.status === 'rejected') showErrorToast(outcome.error);
    if (outcome.status === 'stopped' && outcome.isLeft) toast($st('change_left'), 6000);
    if (outcome.status === 'unknown' && !outcome.isReportedLater) showUnknown(record);
  };
