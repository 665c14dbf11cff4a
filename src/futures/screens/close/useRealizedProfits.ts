import { forkJoin, map } from 'rxjs';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { closeOrderRequest } from '@/futures/close/closeOrderRequest';
import { useCashflows } from '@/futures/records/cashflows';
import { closedByOrders, queryPositionOrders } from '@/futures/records/positionOrders';
import { type RealizedResult, realizedResultOf } from '@/futures/records/realizedResult';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

const coinOf = ({ symbol }: FuturesPosition) => symbol.split('/')[1] ?? '';

/**
 * Quantity of a position that has been closed so far, and the fees for closing it. The quantity is the sum of the position's
 * closing orders and of `qty_liquidated`, as liquidations by the exchange aren't among these orders.
 */
const queryClosedPart = (position: FuturesPosition) =>
  queryPositionOrders(position.position_id).pipe(
    map((orders) => {
      const { side: closingSide } = closeOrderRequest(position);
      const closed = closedByOrders(orders, { closingSide, coin: coinOf(position) });
      return { ...closed, quantity: closed.quantity.plus(new SafeDecimal(position.qty_liquidated).abs()) };
    }),
  );

/**
 * Returns a function for the realized results of a position so far: profit of closed parts, fees and funding, in the quote coin.
 * It returns undefined while loading, and if the exchange doesn't return the position's cashflows.
 */
export const useRealizedProfits = (positions: readonly FuturesPosition[]) => {
  const flowsOf = useCashflows(positions, { isHistory: false });
  const partlyClosed = positions.filter(({ realizedPnl }) => Number(realizedPnl));
  const { data: closedParts, error } = useQuery({
    key: [
      'futuresClosedParts',
      partlyClosed.map(({ position_id, positionQuantity }) => [position_id, positionQuantity]),
    ],
    queryFn: () => forkJoin(partlyClosed.map(queryClosedPart)),
    enabled: partlyClosed.length > 0,
  });
  return (position: FuturesPosition): RealizedResult | undefined => {
    const flows = flowsOf(position.position_id);
    const index = partlyClosed.findIndex(({ position_id }) => position_id === position.position_id);
    const isPartLoading = index >= 0 && !closedParts && !error;
    if (!flows || isPartLoading) return undefined;
    const result = realizedResultOf(flows, { coin: coinOf(position), realized: position.realizedPnl });
    return { ...result, closed: closedParts?.[index] };
  };
};
