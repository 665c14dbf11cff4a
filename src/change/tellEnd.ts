import type { Subscription } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { tellUntilRead } from '@/component/alert/tellUntilRead';
import { type Done, tellDone } from '@/component/banner/tellDone';
import { showErrorToast, toast } from '@/component/toast/toast';

/**
 * `done`: how many requests had been accepted before. `isEarlier`: an earlier try, whose answer was lost, had gone through, and
 * nothing more was sent. `isLeft`: its user had moved on to another page before all was asked.
 */
export type End<Reply = unknown> =
  | { end: 'accepted'; reply: Reply; isEarlier?: true }
  | { end: 'refused'; error: unknown; done: number }
  | { end: 'stopped'; done: number; isLeft?: true }
  | { end: 'unknown'; done: number };

/** Where nobody knows, a second try could do it twice. */
export const mayBeDone = ({ end }: End): boolean => end === 'accepted' || end === 'unknown';

let told: Subscription | undefined;
/** One notice says it for all that end so before it is read. */
const tellUnknown = (record: Done['next']) => {
  const isAnother = told?.closed === false;
  const notice = isAnother
    ? $st('change_unknown_several')
    : { content: $st('change_unknown'), ...(record && { next: record }) };
  told = tellUntilRead(notice, 'unanswered');
};

/**
 * Tells how a change has ended, and nothing where the user has said no. Where it moved money, `accepted` says what became of it.
 * `record`: the way to where its user can look when nobody knows.
 */
export const tellEnd =
  (accepted?: string | Done, record?: Done['next']) =>
  (end: End): void => {
    if (end.end === 'accepted' && end.isEarlier) toast($st('change_earlier'), 6000);
    else if (end.end === 'accepted' && typeof accepted === 'object') tellDone(accepted);
    else if (end.end === 'accepted' && accepted) toast(accepted);
    if (end.end === 'refused') showErrorToast(end.error);
    if (end.end === 'stopped' && end.isLeft) toast($st('change_left'), 6000);
    if (end.end === 'unknown') tellUnknown(record);
  };
