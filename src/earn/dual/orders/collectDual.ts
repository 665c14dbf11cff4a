import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { isUserFirstActivity } from '../products/annualized';
import { DCMV2 } from '../DCMV2';
import { isSome } from '../figures';
import { refreshDual } from '../refreshDual';
import { DualCoinType, type DualOrderRecord, DualSettlementStatus } from '../terms';

/** What has ended pays in the coin that was put in, or in the other one of its pair. */
export const receiveKinds = ['BASE', 'CURRENCY', 'UNCONVERTED'] as const;
type ReceiveKind = (typeof receiveKinds)[number];

export const receiveKindOf = (order: DualOrderRecord): ReceiveKind => {
  const { dual_type, base_settlement, currency_settlement } = order;
  if (dual_type === DualCoinType.base) return isSome(currency_settlement) ? 'CURRENCY' : 'UNCONVERTED';
  return isSome(base_settlement) ? 'BASE' : 'UNCONVERTED';
};

export const canCollect = ({ settlement_state }: DualOrderRecord): boolean =>
  settlement_state === DualSettlementStatus.SETTLED;

export const collecting = 'dual/collect';

type Collected = Pick<DualOrderRecord, 'client_dual_id' | 'extra'>;
/** Where an activity has lent the money, that goes back, and what it has earned stays. */
const sendOne = ({ client_dual_id, extra }: Collected, once: string): Observable<unknown> =>
  extra?.activity_id && extra.activity_type && !isUserFirstActivity(extra)
    ? DCMV2.endActivity(extra.activity_id, extra.activity_type, client_dual_id, once)
    : DCMV2.collect(client_dual_id, once);

/** Pays what investments have become into the balance, one after the other. */
export const collectDual = (
  orders: readonly DualOrderRecord[],
  tell: (end: End) => void = tellEnd($st('dual_collected')),
): Promise<End> =>
  change({
    thing: collecting,
    what: 'collect',
    choice: orders.map(({ base, client_dual_id, extra }) => ({ base, client_dual_id, extra })),
    steps: async (chosen, { send }) => {
      for (const order of chosen)
        await send<unknown>(
          (once) => sendOne(order, once),
          () =>
            DCMV2.queryInvestInfo(order).pipe(
              map((found) => (found.settlement_state === DualSettlementStatus.PAID ? found : undefined)),
            ),
        );
    },
    tell: (end) => {
      refreshDual();
      tell(end);
    },
  });
