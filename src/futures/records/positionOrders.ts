import { map, type Observable } from 'rxjs';
import { type FuturesOrderRecord, parseFuturesOrder } from '@/futures/orders/futuresOrderRecord';
import { queryFutures } from '@/futures/requests';
import { type Data, requireList, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import type { CustomOrderSide } from '@/order/terms';

/** An order that has opened, increased or reduced a position. */
export interface PositionOrder extends FuturesOrderRecord {
  /** Position mode of the account when the order was placed. */
  position_mode?: string;
  /** Origin of the order: an `OrderSourceType`. */
  source?: string;
  /** Type of the trigger that placed the order: a `TriggerTriggerType`. */
  trigger_type?: string;
  last_trade_timestamp: number;
  /** Undefined if the amount is missing. */
  fee?: { currency: string; cost: string };
}

const toFee = (fee: unknown): PositionOrder['fee'] => {
  const cost = isRecord(fee) ? toOptionalText(fee.cost) : undefined;
  return isRecord(fee) && cost !== undefined ? { currency: String(fee.currency), cost } : undefined;
};

const toOrder = (row: Data): PositionOrder => ({
  ...parseFuturesOrder(row),
  position_mode: toOptionalText(row.position_mode),
  source: toOptionalText(row.source),
  trigger_type: toOptionalText(row.trigger_type),
  last_trade_timestamp: toTimestamp(row.last_trade_timestamp),
  fee: toFee(row.fee),
});

export const queryPositionOrders = (positionId: string): Observable<PositionOrder[]> =>
  queryFutures(`/positions/${encodeURIComponent(positionId)}/orders`).pipe(
    map((response) => requireList(response, 'orders').map(toOrder)),
  );

/** Quantity that the orders of a position have closed, and the fees that they have paid in `coin`. Excludes liquidations. */
export const closedByOrders = (
  orders: readonly PositionOrder[],
  { closingSide, coin }: { closingSide: CustomOrderSide; coin: string },
) => {
  const closingOrders = orders.filter(({ side, source }) => side === closingSide && source !== 'SYSTEM');
  const feeOf = ({ fee }: PositionOrder) => (fee && fee.currency !== coin ? 0 : orNaN(fee?.cost));
  return {
    quantity: SafeDecimal.sum(0, ...closingOrders.map(({ filled }) => filled)),
    fees: SafeDecimal.sum(0, ...closingOrders.map(feeOf)),
  };
};

/** All orders of a position. */
export const usePositionOrderList = (positionId?: string, active = true) => {
  const { data, error, isFetching, refetch } = useQuery({
    key: ['futuresPositionOrders', positionId],
    queryFn: () => queryPositionOrders(positionId ?? ''),
    enabled: active && Boolean(positionId),
  });
  return {
    // After a failed refresh, the list shows the error instead of the earlier orders.
    data: error ? undefined : data,
    err: error,
    refreshing: isFetching,
    onRefresh: async () => {
      if (positionId) await refetch();
    },
  };
};
