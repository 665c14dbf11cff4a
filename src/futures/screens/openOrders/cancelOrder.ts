/*
 * Takes back one open order. `cancelOrder` wraps the work in `change` under a key made from the
 * order's id, and `sendCancelOrder` is the step that does it. An edit runs that same step inside
 * its own change, under the same key, before it places the new order.
 */
import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change, type Tools } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { refreshAccountDetail } from '../../account/futuresAccount';
import { deleteAtFutures } from '../../account/requests';
import { type CustomFuturesOrder, getHistoryOrders, refreshCustomOrders } from '../../exit/customOrders';

type Named = Pick<CustomFuturesOrder, 'id' | 'symbol'>;

/** What takes one change of an order at a time. */
export const orderInWork = (id: string) => `futures/openOrder/${id}`;

/**
 * Looks through at most 50 history rows of the symbol and gives `undefined` when the id is not
 * among them, so callers must handle that.
 */
export const findEnded = ({ id, symbol }: Named) =>
  getHistoryOrders({ symbol, limit: 50 }).pipe(map(({ rows }) => rows.find((order) => order.id === id)));

/** A step of a change that takes an order back. */
export const sendCancelOrder = async (order: Named, { send }: Tools) => {
  await send<unknown>(
    () => deleteAtFutures(`/order/${encodeURIComponent(order.id)}`),
    () => findEnded(order),
  );
  // Reached only once `send` has resolved: when it throws, neither refresh runs.
  refreshCustomOrders();
  refreshAccountDetail();
};

export const cancelOrder = (
  { id, symbol }: Named,
  tell: (end: End) => void = tellEnd($st('cancel_order_by_single_success')),
) =>
  change<Named, void>({
    thing: orderInWork(id),
    what: 'cancel',
    choice: { id, symbol },
    steps: sendCancelOrder,
    tell,
  });
