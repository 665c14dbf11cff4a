import { catchError, forkJoin, map, type Observable, of } from 'rxjs';
import { askPositionOrders, type PositionOrder } from '@/futures/records/positionOrders';
import { type Data, dataOf, idOf, recordsOf, toEnumValue, toNumberOrNaN } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** What orders have left, as the account would tell it; nothing where they don't fit the position. */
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
  const id = idOf(position.position_id);
  const side = toEnumValue(['LONG', 'SHORT'], position.position_side);
  // What the exchange has closed itself stands in no order.
  if (
    !id ||
    side === 'unknown' ||
    !Number.isNaN(toNumberOrNaN(position.qty)) ||
    toNumberOrNaN(position.qty_liquidated)
  )
    return of(position);
  return askPositionOrders(id).pipe(
    map((orders) => ({ ...position, ...heldAfter(orders, side) })),
    catchError(() => of(position)),
  );
};

/** Who isn't told how much they hold can't close it: where the account leaves that out, the orders tell. */
export const withSizes = (reply: unknown): Observable<unknown> => {
  const account = dataOf(reply);
  const positions = recordsOf(account.positions);
  return positions.length === 0
    ? of(reply)
    : forkJoin(positions.map(withSize)).pipe(map((sized) => ({ ...account, positions: sized })));
};
