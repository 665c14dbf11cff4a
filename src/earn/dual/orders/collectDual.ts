import { EMPTY, map, type Observable } from 'rxjs';
import { basisNotDeclared } from '@/change/basis';
import { change } from '@/change/change';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { isLent } from '@/earn/dual/products/annualized';
import { refreshDual } from '@/earn/dual/refreshDual';
import { DualCoinType, type DualOrderRecord, DualSettlementStatus } from '@/earn/dual/terms';
import { outcomeOf } from './settlementPayouts';
import { tellCollected } from './tellCollected';

/** What has ended pays in the coin that was put in, or in the other one of its pair. */
export const receiveKinds = ['BASE', 'CURRENCY', 'UNCONVERTED', 'UNKNOWN'] as const;
type ReceiveKind = (typeof receiveKinds)[number];

export const receiveKindOf = (order: DualOrderRecord): ReceiveKind => {
  const outcome = outcomeOf(order);
  if (!outcome) return 'UNKNOWN';
  if (!outcome.isExchanged) return 'UNCONVERTED';
  return order.dual_type === DualCoinType.base ? 'CURRENCY' : 'BASE';
};

export const canCollect = ({ settlement_state }: DualOrderRecord): boolean =>
  settlement_state === DualSettlementStatus.SETTLED;

/** Where an activity has lent the money, only the activity can give it back: without an id it can't be told to. */
export const hasWayBack = ({ extra }: Collected): boolean =>
  !isLent(extra) || Boolean(extra?.activity_id && extra.activity_type);

export const collecting = 'dual/collect';

type Collected = Pick<DualOrderRecord, 'client_dual_id' | 'extra'>;
/** Where an activity has lent the money, that goes back, and what it has earned stays. */
const sendOne = ({ client_dual_id, extra }: Collected, once: string): Observable<unknown> => {
  if (!isLent(extra)) return DCMV2.collect(client_dual_id, once);
  return extra?.activity_id && extra.activity_type
    ? DCMV2.endActivity(extra.activity_id, extra.activity_type, client_dual_id, once)
    : EMPTY;
};

/** Collects one: told with the others, as its own messages would only follow each other. */
const collectOne = ({ base, client_dual_id, extra }: DualOrderRecord): Promise<ChangeOutcome> =>
  change({
    lockKey: collecting,
    what: `earn.collectDual/${client_dual_id}`,
    choice: { base, client_dual_id, extra },
    basis: basisNotDeclared,
    dedupeBy: (order) => order.client_dual_id,
    steps: (order, { send }) =>
      send<unknown>(
        (once) => sendOne(order, once),
        () =>
          DCMV2.queryInvestInfo(order).pipe(
            map((found) => (found.settlement_state === DualSettlementStatus.PAID ? found : undefined)),
          ),
      ),
    tell: refreshDual,
  });

/**
 * Pays what investments have become into the balance, one after the other: a refusal holds up none of those behind it. The
 * end is that of the first one which was not paid.
 */
export const collectDual = async (
  orders: readonly DualOrderRecord[],
  tell: (end: ChangeOutcome) => void = tellCollected,
): Promise<ChangeOutcome> => {
  let done = 0;
  let left: Exclude<ChangeOutcome, { end: 'accepted' }> | undefined;
  for (const order of orders) {
    const end = await collectOne(order);
    // The next user has nothing to do with the others.
    if (end.end === 'stopped') return { end: 'stopped', done };
    if (end.end === 'accepted') done += 1;
    else left ??= end;
  }
  const end: ChangeOutcome = left ? { ...left, done } : { end: 'accepted', reply: undefined };
  tell(end);
  return end;
};
