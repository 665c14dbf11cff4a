import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { basisNotDeclared } from '@/change/basis';
import { change, type Tools } from '@/change/change';
import { orderGone } from '@/order/submit/orderGone';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { refreshSpotOrders, spotOrderLockKey } from './liveSpotOrders';
import { cancelCustomOrder, getSpotOrder } from './orderRequests';

/** A step of a change that takes an order back. Gives how it has ended where no answer told that it was cancelled. */
export const sendCancelSpotOrder = (order: ExchangeOrder, { send }: Tools) =>
  send<ExchangeOrder | undefined>(
    () => cancelCustomOrder(order).pipe(map(() => undefined)),
    () => getSpotOrder(order.symbol, order.id).pipe(map((now) => (now?.isRunning ? undefined : now))),
  );

const hasRest = ({ exchangeCustomOrder: inner }: ExchangeOrder) =>
  inner !== undefined && inner.filled_amount < inner.amount;

export const cancelSpotOrder = async (order: ExchangeOrder) => {
  await change({
    lockKey: spotOrderLockKey(order.id),
    what: 'spot.cancel',
    choice: order.id,
    basis: basisNotDeclared,
    steps: async (_, tools) => {
      const ended = await sendCancelSpotOrder(order, tools);
      // It was faster than the request, or that can't be ruled out.
      if (ended && !hasRest(ended)) throw orderGone();
    },
    tell: reportOrderOutcome($st('spot_order_cancelled')),
  });
  await refreshSpotOrders();
};
