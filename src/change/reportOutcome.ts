import type { Subscription } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { type Done, showSuccessBanner } from '@/component/banner/showSuccessBanner';
import { showErrorToast, toast } from '@/component/toast/toast';

/**
 * `done`: how many requests had been accepted before. `isEarlier`: an earlier try, whose answer was lost, had gone through, and
 * nothing more was sent. `isLeft`: its user had moved on to another page before all was asked.
 */
export type ChangeOutcome<Reply = unknown> =
  | { end: 'accepted'; reply: Reply; isEarlier?: true }
  | { end: 'refused'; error: unknown; done: number }
  | { end: 'stopped'; done: number; isLeft?: true }
  | { end: 'unknown'; done: number };

/** Where nobody knows, a second try could do it twice. */
export const mayHaveSucceeded = ({ end }: ChangeOutcome): boolean => end === 'accepted' || end === 'unknown';

let told: Subscription | undefined;
/** One notice says it for all that end so before it is read. */
const tellUnknown = (record: Done['next']) => {
  const isAnother = told?.closed === false;
  const notice = isAnother
    ? $st('change_unknown_several')
    : { content: $st('change_unknown'), ...(record && { next: record }) };
  told = showPersistentNotice(notice, 'unanswered');
};

/**
 * Tells how a change has ended, and nothing where the user has said no. Where it moved money, `accepted` says what became of it.
 * `record`: the way to where its user can look when nobody knows.
 */
export const reportOutcome =
  (accepted?: string | Done, record?: Done['next']) =>
  (end: ChangeOutcome): void => {
    if (end.end === 'accepted' && end.isEarlier) toast($st('change_earlier'), 6000);
    else if (end.end === 'accepted' && typeof accepted === 'object') showSuccessBanner(accepted);
    else if (end.end === 'accepted' && accepted) toast(accepted);
    if (end.end === 'refused') showErrorToast(end.error);
    if (end.end === 'stopped' && end.isLeft) toast($st('change_left'), 6000);
    if (end.end === 'unknown') tellUnknown(record);
  };
