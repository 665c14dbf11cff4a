import { map, type Observable } from 'rxjs';
import { type Data, figureTextOf, idOf, promisedList, textOf, timeOf } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { askFutures } from '@/trade_api/futuresRequests';
import type { CustomOrderType, ToldSides } from '@/trade_api/orderTerms';
import { orderTypeOf, positionSideOf, sideOf } from '../orders/triggerOrder';

/** An order that has built a position, or closed a part of it. Prices and quantities are texts. */
export interface PositionOrder extends ToldSides {
  id: string;
  symbol: string;
  type: CustomOrderType;
  /** How the account held its positions when the order was placed. */
  position_mode?: string;
  /** Who placed it: an `OrderSourceType`. */
  source?: string;
  /** Of the trigger that placed it: a `TriggerTriggerType`. */
  trigger_type?: string;
  last_trade_timestamp: number;
  price?: string;
  qty: string;
  filled: string;
  average?: string;
  fee?: { currency: string; cost: string };
}

const toFee = (fee: unknown): PositionOrder['fee'] => {
  const cost = isRecord(fee) ? textOf(fee.cost) : undefined;
  return isRecord(fee) && cost !== undefined ? { currency: String(fee.currency), cost } : undefined;
};

const toOrder = (row: Data): PositionOrder => ({
  id: idOf(row.id) ?? '',
  symbol: String(row.symbol),
  side: sideOf(row.side),
  type: orderTypeOf(row.type),
  position_side: positionSideOf(row.position_side),
  position_mode: textOf(row.position_mode),
  source: textOf(row.source),
  trigger_type: textOf(row.trigger_type),
  last_trade_timestamp: timeOf(row.last_trade_timestamp),
  price: textOf(row.price),
  qty: figureTextOf(row.qty),
  filled: figureTextOf(row.filled),
  average: textOf(row.average),
  fee: toFee(row.fee),
});

export const askPositionOrders = (positionId: string): Observable<PositionOrder[]> =>
  askFutures(`/positions/${encodeURIComponent(positionId)}/orders`).pipe(
    map((reply) => promisedList(reply, 'orders').map(toOrder)),
  );

/** The orders that have built a position, and closed it. */
export const usePositionOrderList = (positionId?: string, active = true) => {
  const { data, error, isFetching, refetch } = useQuery({
    key: ['futuresPositionOrders', positionId],
    ask: () => askPositionOrders(positionId ?? ''),
    enabled: active && Boolean(positionId),
  });
  return {
    data: error ? undefined : data,
    err: error,
    refreshing: isFetching,
    onRefresh: () => {
      if (positionId && !isFetching) void refetch();
    },
  };
};
