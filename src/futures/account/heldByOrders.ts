import { catchError, forkJoin, map, type Observable, of } from 'rxjs';
import { type PositionOrder, queryPositionOrders } from '@/futures/records/positionOrders';
import {
  type Data,
  toEnumValue,
  toNumberOrNaN,
  toOptionalId,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Size and average price of a position, calculated from its orders. Empty if the orders don't match the position. */
const heldAfter = (orders: PositionOrder[], side: 'LONG' | 'SHORT'): Data => {
  const opens = side === 'LONG' ? 'BUY' : 'SELL';
  let held = new SafeDecimal(0);
  let price = new SafeDecimal(0);
  const filled = orders
    .filter((order) => Number(order.filled) !== 0)
    .toSorted((one, other) => one.last_trade_timestamp - other.last_trade_timestamp);
  for (const { side: ordered, filled: quantity, average } of filled) {
    if (ordered === opens) {
      const value = price.times(held).plus(new SafeDecimal(quantity).times(average ?? Number.NaN));
      held = held.plus(quantity);
      price = value.div(held);
    } else held = held.minus(quantity);
  }
  if (!held.greaterThan(0)) return {};
  return { qty: (side === 'LONG' ? held : held.negated()).toFixed(), avg_price: price.toFixed() };
};

const withSize = (position: Data): Observable<Data> => {
  const id = toOptionalId(position.position_id);
  const side = toEnumValue(['LONG', 'SHORT'], position.position_side);
  // Liquidations by the exchange aren't among the orders.
  if (
    !id ||
    side === 'unknown' ||
    !Number.isNaN(toNumberOrNaN(position.qty)) ||
    toNumberOrNaN(position.qty_liquidated)
  )
    return of(position);
  return queryPositionOrders(id).pipe(
    map((orders) => ({ ...position, ...heldAfter(orders, side) })),
    catchError(() => of(position)),
  );
};

/** Adds missing position sizes, calculated from the orders. Without its size a position can't be closed. */
export const addMissingSizes = (reply: unknown): Observable<unknown> => {
  const account = toRecordOrEmpty(reply);
  const positions = toRecordList(account.positions);
  return positions.length === 0
    ? of(reply)
    : forkJoin(positions.map(withSize)).pipe(map((sized) => ({ ...account, positions: sized })));
};
