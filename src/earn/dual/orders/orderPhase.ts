import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { collectionDeadline } from '@/earn/dual/trial/trialFund';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import {
  type DualOrderRecord,
  DualOrderRedeemState,
  DualSettlementStatus,
  hasFailed,
  isInvested,
} from './orderTerms';
import { isPayoutPending, payoutOfOrder } from './payouts';

/**
 * Phase of an investment. Usually `placing`, `running`, `settling`, `ready` and `collected`, in this order. It can also be
 * `cancelled` while it is placed, or `redeemedEarly` while it is running.
 */
export type DualPhase =
  | 'placing'
  | 'cancelled'
  | 'running'
  /** The term has ended, but the payout isn't known yet. */
  | 'settling'
  /** The user can collect the payout, even if the server omits its amount. */
  | 'ready'
  /** The profit of trial money wasn't collected in time, and is no longer paid out. */
  | 'lapsed'
  | 'redeemedEarly'
  | 'collected'
  /** A state that this version doesn't know: no actions are offered. */
  | 'unknown';

const isLapsed = (order: DualOrderRecord): boolean =>
  hasTrialMoney(order.extra) && collectionDeadline(order) <= now();

/** The first rule that applies decides, as later ones rely on the states that earlier ones have excluded. */
export const phaseOf = (order: DualOrderRecord): DualPhase => {
  const { investment_state, settlement_state } = order;
  if (order.redeem_state === DualOrderRedeemState.REDEEMED) return 'redeemedEarly';
  // An order that was cancelled after a part of it was filled goes on with that part. If the record omits the part, the payout
  // shows that there was one.
  if (hasFailed(order) && !payoutOfOrder(order)) return 'cancelled';
  if (settlement_state === DualSettlementStatus.PAID) return 'collected';
  if (settlement_state === DualSettlementStatus.SETTLED && !isPayoutPending(order))
    return isLapsed(order) ? 'lapsed' : 'ready';
  if (settlement_state === 'unknown') return 'unknown';
  if (settlement_state !== DualSettlementStatus.UNSETTLED) return 'settling';
  if (investment_state === 'unknown') return 'unknown';
  if (!isInvested(order)) return 'placing';
  return order.expire_time > now() ? 'running' : 'settling';
};

/** Whether the user has received the payout. `ready` orders must still be collected. */
export const isPaidOut = (phase: DualPhase): boolean => phase === 'collected' || phase === 'redeemedEarly';

/** Phases that no longer change, so that their orders aren't polled. */
const finalPhases: ReadonlySet<DualPhase> = new Set(['cancelled', 'redeemedEarly', 'collected', 'lapsed']);

/** Milliseconds until the next poll. Undefined in final phases. */
export const pollIntervalOfOrder = (order: DualOrderRecord): number | undefined => {
  const phase = phaseOf(order);
  if (finalPhases.has(phase)) return undefined;
  // Orders are usually filled within seconds. After three minutes it can take long.
  const isFillExpectedSoon = phase === 'placing' && now() - order.create_time < 180 * second;
  return (isFillExpectedSoon ? 5 : 60) * second;
};
