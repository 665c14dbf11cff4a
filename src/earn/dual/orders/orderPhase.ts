import { isLent } from '@/earn/dual/products/annualized';
import {
  DualInvestmentStatus,
  type DualOrderRecord,
  DualOrderRedeemState,
  DualSettlementStatus,
} from '@/earn/dual/terms';
import { collectableUntil } from '@/earn/dual/trial/trialFund';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { canCollect } from './collectDual';
import { isOutcomeToCome, outcomeOf } from './settlementPayouts';

const { CANCELLED, REJECTED, FILLED } = DualInvestmentStatus;

/** Where an investment stands. What is `ready` can be collected, even where the server doesn't tell how much it is. */
export type DualPhase =
  | 'placing'
  | 'cancelled'
  | 'running'
  | 'settling'
  | 'ready'
  /** The money was lent, and its profit was not collected in time: nothing is paid any more. */
  | 'lapsed'
  | 'leftEarly'
  | 'collected'
  /** The server uses a word that is new to the app: nothing is said of it, and nothing offered. */
  | 'unknown';

const hasLapsed = (order: DualOrderRecord): boolean =>
  isLent(order.extra) && Boolean(order.extra?.expire_span_time) && collectableUntil(order) <= now();

export const phaseOf = (order: DualOrderRecord): DualPhase => {
  const { investment_state, settlement_state } = order;
  if (order.redeem_state === DualOrderRedeemState.REDEEMED) return 'leftEarly';
  // What was filled before an order was taken back pays like any other investment.
  const isTakenBack = investment_state === CANCELLED || investment_state === REJECTED;
  if (isTakenBack && !outcomeOf(order)) return 'cancelled';
  if (settlement_state === DualSettlementStatus.PAID) return 'collected';
  if (canCollect(order) && !isOutcomeToCome(order)) return hasLapsed(order) ? 'lapsed' : 'ready';
  if (settlement_state === 'unknown') return 'unknown';
  if (settlement_state !== DualSettlementStatus.UNSETTLED) return 'settling';
  if (investment_state === 'unknown') return 'unknown';
  if (investment_state !== FILLED) return 'placing';
  return order.expire_time > now() ? 'running' : 'settling';
};

const isFinal: ReadonlySet<DualPhase> = new Set(['cancelled', 'leftEarly', 'collected', 'lapsed']);

/** After how many milliseconds it is worth another look; never once nothing can change. */
export const paceOfOrder = (order: DualOrderRecord): number | undefined => {
  const phase = phaseOf(order);
  if (isFinal.has(phase)) return undefined;
  // An order is mostly filled within seconds. One that isn't after three minutes can take long.
  const isSoon = phase === 'placing' && now() - order.create_time < 180 * second;
  return (isSoon ? 5 : 60) * second;
};
