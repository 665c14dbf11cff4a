import { $st } from '@/base/texts/translate';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import type { ChangeOutcome } from './reportOutcome';

/** Listed here as well as in `rejections`, which is only loaded with the first error message. */
const shortageCodes: ReadonlySet<string> = new Set(['-2010', '50020299']);
/** Whether a request was rejected because of an insufficient balance. */
export const isShortage = (error: unknown): boolean => shortageCodes.has(errorCodeOf(error));

/**
 * For money that can't be deposited, such as the margin of a position: if the balance was too low, replaces the error, which would
 * offer a deposit. `text`: explains the rejection.
 */
export const withoutTopUp = <Reply>(
  outcome: ChangeOutcome<Reply>,
  text = $st('wallet_refused_balance'),
): ChangeOutcome<Reply> =>
  outcome.status === 'rejected' && isShortage(outcome.error)
    ? { ...outcome, error: { message: text } }
    : outcome;
