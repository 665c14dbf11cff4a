import { ErrorManager } from '@/base/error/ErrorManager';
import { rejectionOf } from '@/base/error/rejectionTexts';
import type { ChangeOutcome } from './reportOutcome';

/**
 * For money that can't be deposited, such as the margin of a position: if the balance was too low, replaces the error, which would
 * offer a deposit. `text`: explains the rejection, by default with the text of the error.
 */
export const withoutTopUp = <Reply>(outcome: ChangeOutcome<Reply>, text?: string): ChangeOutcome<Reply> =>
  outcome.status === 'rejected' && rejectionOf(outcome.error)?.action === 'topUp'
    ? { ...outcome, error: { message: text ?? ErrorManager.localizeError(outcome.error).message } }
    : outcome;
