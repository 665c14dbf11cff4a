import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change, type Tools } from '@/component/change/change';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { cancelCustomOrder, getSpotOrder } from '@/trade_api/spot/spotOrders';
import { orderGone } from '@/trade_api/submit/orderGone';
import { tellOrder } from '@/trade_api/submit/tellOrder';
import { refreshSpotOrders, spotOrderInWork } from './liveSpotOrders';

/** A step of a change that takes an order back. Gives how it has ended where no answer told that it was cancelled. */
export const sendCancelSpotOrder = (order: ExchangeOrder, { send }: Tools) =>
  send<ExchangeOrder | undefined>(
    () => cancelCustomOrder(order).pipe(map(() => undefined)),
    () => getSpotOrder(order.symbol, order.id).pipe(map((now) => (now?.isRunning ? undefined : now))),
  );

const isFilled = ({ exchangeCustomOrder: inner }: ExchangeOrder) =>
  inner !== undefined && inner.filled_amount >= inner.amount;

export const cancelSpotOrder = async (order: ExchangeOrder) => {
  await change({
    thing: spotOrderInWork(order.id),
    what: 'cancel',
    choice: order.id,
    steps: async (_, tools) => {
      const ended = await sendCancelSpotOrder(order, tools);
      // It was faster than the request.
      if (ended && isFilled(ended)) throw orderGone();
    },
    tell: tellOrder($st('spot_order_cancelled')),
  });
  await refreshSpotOrders();
};
