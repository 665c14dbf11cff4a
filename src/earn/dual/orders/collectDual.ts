import { EMPTY, map, type Observable } from 'rxjs';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { refreshDual } from '@/earn/dual/refreshDual';
import { DualCoinType } from '@/earn/dual/terms';
import { type DualOrderRecord, DualSettlementStatus } from './orderTerms';
import { payoutOfOrder } from './payouts';
import { reportCollected } from './reportCollected';

// At its end, a dual investment pays out the invested coin or the other coin of its pair, depending on the price. The user collects
// this payout, also for several investments at once.

/**
 * Coin of the payout: `BASE` or `CURRENCY` (the quote coin) after a conversion, `UNCONVERTED` if it is the invested coin, and
 * `UNKNOWN` if the record contains no payout. Payouts are listed in this order.
 */
export const receiveKinds = ['BASE', 'CURRENCY', 'UNCONVERTED', 'UNKNOWN'] as const;
type ReceiveKind = (typeof receiveKinds)[number];

export const receiveKindOf = (order: DualOrderRecord): ReceiveKind => {
  const payout = payoutOfOrder(order);
  if (!payout) return 'UNKNOWN';
  if (!payout.isConverted) return 'UNCONVERTED';
  return order.dual_type === DualCoinType.base ? 'CURRENCY' : 'BASE';
};

/**
 * Whether the order has the ids for the request to collect it. Trial money is collected through its activity, which needs both.
 * `phaseOf` returns whether the payout is ready.
 */
export const canRequestPayout = ({ extra }: CollectableOrder): boolean =>
  !hasTrialMoney(extra) || Boolean(extra?.activity_id && extra.activity_type);

export const collectLockKey = 'dual/collect';

type CollectableOrder = Pick<DualOrderRecord, 'client_dual_id' | 'extra'>;
/** For trial money, ends its activity: the exchange takes back the money, and the user keeps the profit. */
const sendCollection = (
  { client_dual_id, extra }: CollectableOrder,
  requestId: string,
): Observable<unknown> => {
  if (!hasTrialMoney(extra)) return DCMV2.collect(client_dual_id, requestId);
  // Can't be collected: see `canRequestPayout`.
  if (!extra?.activity_id || !extra.activity_type) return EMPTY;
  return DCMV2.endActivity(extra.activity_id, extra.activity_type, client_dual_id, requestId);
};

/** Collects one order. It reports nothing itself, as `collectDual` reports all orders together. */
const collectOne = ({ base, client_dual_id, extra }: DualOrderRecord): Promise<ChangeOutcome> =>
  change({
    lockKey: collectLockKey,
    kind: `earn.collectDual/${client_dual_id}`,
    choice: { base, client_dual_id, extra },
    precondition: noPrecondition('an ended investment never changes'),
    dedupeBy: (order) => order.client_dual_id,
    steps: (order, { send }) =>
      send<unknown>(
        (requestId) => sendCollection(order, requestId),
        // After a lost response, the order's state shows whether it was collected.
        () =>
          DCMV2.queryInvestInfo(order).pipe(
            map((found) => (found.settlement_state === DualSettlementStatus.PAID ? found : undefined)),
          ),
      ),
    onOutcome: refreshDual,
  });

/**
 * Collects the payouts of ended investments, one after another, and continues after a failure. Returns the first failure, or
 * `accepted` if there was none.
 */
export const collectDual = async (
  orders: readonly DualOrderRecord[],
  reportAll: (result: ChangeOutcome) => void = reportCollected,
): Promise<ChangeOutcome> => {
  let collectedCount = 0;
  let failure: Exclude<ChangeOutcome, { status: 'accepted' }> | undefined;
  for (const order of orders) {
    const outcome = await collectOne(order);
    // Stopped by a change of user: the remaining orders belong to the previous one.
    if (outcome.status === 'stopped') return { status: 'stopped', done: collectedCount };
    if (outcome.status === 'accepted') collectedCount += 1;
    else failure ??= outcome;
  }
  const overallOutcome: ChangeOutcome = failure
    ? { ...failure, done: collectedCount }
    : { status: 'accepted', reply: undefined };
  reportAll(overallOutcome);
  return overallOutcome;
};
