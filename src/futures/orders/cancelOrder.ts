import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { FollowUp } from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { deleteFuturesObject } from '@/futures/requests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { pagesUntil } from '@/network/query/pagesUntil';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { type CustomFuturesOrder, getHistoryOrders, refreshCustomOrders } from './customOrders';

type OrderReference = Pick<CustomFuturesOrder, 'id' | 'symbol' | 'timestamp'>;

/** Lock for changes of an order. */
export const orderLockKey = (id: string) => `futures/openOrder/${id}`;

/** Finds an order that has ended in the history. Emits undefined if it is still open. */
export const findEnded = ({ id, symbol, timestamp }: OrderReference) =>
  pagesUntil(
    (page_cursor) => getHistoryOrders({ symbol, limit: 50, page_cursor }),
    (rows) => {
      if (rows.some((order) => order.id === id)) return true;
      // The history can be sorted by creation, the newest first. An old order is then on a later page, even if it has just ended.
      const oldest = rows.at(-1);
      const canBeOnLaterPage = oldest !== undefined && oldest.timestamp >= timestamp;
      return !canBeOnLaterPage;
    },
  ).pipe(map((rows) => rows.find((order) => order.id === id)));

/**
 * A step of a change that cancels an order. Returns the ended order if the response was lost. `followUp` is the next step, such
 * as placing the edited order, and also runs if the outcome is found later.
 */
export const sendCancelOrder = async (order: OrderReference, { send }: ChangeTools, followUp?: FollowUp) => {
  const ended = await send<CustomFuturesOrder | undefined>(
    () =>
      deleteFuturesObject(`/order/${encodeURIComponent(order.id)}`, order.symbol).pipe(map(() => undefined)),
    () => findEnded(order),
    { followUp },
  );
  refreshCustomOrders();
  refreshAccountDetail();
  return ended;
};

export const cancelOrder = (
  { id, symbol, timestamp }: OrderReference,
  onOutcome: (outcome: ChangeOutcome) => void = reportOrderOutcome($st('cancel_order_by_single_success')),
) =>
  change<OrderReference, void>({
    lockKey: orderLockKey(id),
    kind: 'futures.cancel',
    choice: { id, symbol, timestamp },
    precondition: noPrecondition('cancels the order by its id: an edited order has a new one'),
    steps: async (order, tools) => {
      const ended = await sendCancelOrder(order, tools);
      // Found after a lost response: the order was filled before the request arrived.
      if (ended && new SafeDecimal(ended.filled).greaterThanOrEqualTo(ended.qty)) throw orderGoneError();
    },
    onOutcome,
  });
