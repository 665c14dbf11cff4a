import { $st } from '@/base/texts/translate';
import { isPaidByAccount } from '@/bot/isPaidByAccount';
import { botOrders } from '@/bot/live/botOrders';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { withoutTopUp } from '@/change/withoutTopUp';
import { isRecord } from '@/network/values';

// Errors of rejected changes to bots, as the user reads them.

/** Error code of changes to bots that have already closed. */
export const closedCode = -2011;
/** Replaces that error by a readable text. */
export const withReadableError = <Result>(outcome: ChangeOutcome<Result>): ChangeOutcome<Result> =>
  outcome.status === 'rejected' && isRecord(outcome.error) && outcome.error.code === closedCode
    ? { ...outcome, error: $st('bot_order_cancel_fail_by_order_canceled_already') }
    : outcome;

/**
 * If the balance is too low for a change, the error message offers a deposit. For bots that aren't paid for by the user's account,
 * such as those with demo money, a deposit wouldn't help. So this replaces their error by a text without that offer.
 */
export const withoutImpossibleTopUp = <Result>(
  id: string,
  outcome: ChangeOutcome<Result>,
): ChangeOutcome<Result> => {
  const order = botOrders.get(id);
  return !order || isPaidByAccount(order.quote, order.copy_bot_order_id)
    ? outcome
    : withoutTopUp(outcome, $st('not_enough_balance'));
};
