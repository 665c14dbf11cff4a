// Simulates early redemptions of dual investments.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { parseMoney } from '../../exchange/money';
import type { JsonObject } from '../../market/wire';
import type { DualCycle } from './dualCycle';

export const rejectWrongState = (): never => {
  throw new RejectedRequestError(-2011, 'this investment is in another state by now');
};

/** Invested amount, and what an early redemption would pay now. */
export const redemptionOf = (cycle: DualCycle | undefined): object =>
  cycle?.canRedeem() ? cycle.redemption() : rejectWrongState();

/**
 * Redeems an investment early. If the payout is lower than displayed (`redeem_amount`), the user must confirm it first: the app
 * then repeats the request with `ignore_check_profit`.
 */
export const redeemEarly = (
  cycle: DualCycle | undefined,
  { redeem_amount, ignore_check_profit }: JsonObject,
  onRedeemed: () => void,
): object => {
  if (!cycle?.canRedeem()) return rejectWrongState();
  const displayedPayout = parseMoney(redeem_amount) ?? 0n;
  if (cycle.refund() < displayedPayout && ignore_check_profit !== true)
    return { status: 'PROFIT_DECLINE', currentRefundInfo: cycle.redemption() };
  cycle.redeem();
  onRedeemed();
  return { status: 'SUCCESS' };
};
