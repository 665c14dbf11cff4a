import { catchError, forkJoin, map, type Observable, of } from 'rxjs';
import { type PositionOrder, queryPositionOrders } from '@/futures/records/positionOrders';
import {
  type Data,
  toEnumValue,
  toNumberOrNaN,
  toNumberOrZero,
  toOptionalId,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Size and average price of a position, calculated from its orders. `qty` is negative for shorts. Empty if the orders don't match
 * the position.
 */
const sizeAfterOrders = (orders: PositionOrder[], side: 'LONG' | 'SHORT'): Data => {
  const openingSide = side === 'LONG' ? 'BUY' : 'SELL';
  let positionSize = new SafeDecimal(0);
  let averagePrice = new SafeDecimal(0);
  // Keeps orders with an unknown quantity (NaN): the size is then unknown, too, and the result empty.
  const filled = orders
    .filter((order) => Number(order.filled) !== 0)
    .toSorted((a, b) => a.last_trade_timestamp - b.last_trade_timestamp);
  for (const { side: orderSide, filled: quantity, average } of filled) {
    if (orderSide === openingSide) {
      const value = averagePrice
        .times(positionSize)
        .plus(new SafeDecimal(quantity).times(average ?? Number.NaN));
      positionSize = positionSize.plus(quantity);
      averagePrice = value.div(positionSize);
    } else positionSize = positionSize.minus(quantity);
  }
  if (!positionSize.greaterThan(0)) return {};
  return {
    qty: (side === 'LONG' ? positionSize : positionSize.negated()).toFixed(),
    avg_price: averagePrice.toFixed(),
  };
};

const withSize = (position: Data): Observable<Data> => {
  const id = toOptionalId(position.position_id);
  const side = toEnumValue(['LONG', 'SHORT'], position.position_side);
  if (!id || side === 'unknown') return of(position);
  const isSizeKnown = !Number.isNaN(toNumberOrNaN(position.qty));
  if (isSizeKnown) return of(position);
  // Liquidations aren't among the orders, so the size of a partly liquidated position stays unknown.
  const isPartlyLiquidated = toNumberOrZero(position.qty_liquidated) !== 0;
  if (isPartlyLiquidated) return of(position);
  return queryPositionOrders(id).pipe(
    map((orders) => ({ ...position, ...sizeAfterOrders(orders, side) })),
    catchError(() => of(position)),
  );
};

/** Adds missing position sizes, calculated from the orders. Without its size a position can't be closed. */
export const addMissingSizes = (response: unknown): Observable<unknown> => {
  const account = toRecordOrEmpty(response);
  const positions = toRecordList(account.positions);
  return positions.length === 0
    ? of(response)
    : forkJoin(positions.map(withSize)).pipe(
        map((positionsWithSize) => ({ ...account, positions: positionsWithSize })),
      );
};
