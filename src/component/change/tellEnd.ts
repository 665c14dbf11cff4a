import { $st } from '@/base/texts/translate';
import { showErrorToast, toast } from '../toast/toast';

/**
 * `done`: how many requests had been accepted before. `isEarlier`: an earlier try, whose answer was lost, had gone through, and
 * nothing more was sent.
 */
export type End<Reply = unknown> =
  | { end: 'accepted'; reply: Reply; isEarlier?: true }
  | { end: 'refused'; error: unknown; done: number }
  | { end: 'unknown' | 'stopped'; done: number };

/** Where nobody knows, a second try could do it twice. */
export const mayBeDone = ({ end }: End): boolean => end === 'accepted' || end === 'unknown';

/** Tells how a change has ended, and nothing where the user stopped it. */
export const tellEnd =
  (accepted?: string) =>
  (end: End): void => {
    if (end.end === 'accepted' && end.isEarlier) toast($st('change_earlier'), 6000);
    else if (end.end === 'accepted' && accepted) toast(accepted);
    if (end.end === 'refused') showErrorToast(end.error);
    if (end.end === 'unknown') toast($st('change_unknown'), 6000);
  };
