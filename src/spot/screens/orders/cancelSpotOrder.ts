import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change, type Tools } from '@/component/change/change';
import { tellEnd } from '@/component/change/tellEnd';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { cancelCustomOrder, getSpotOrder } from '@/trade_api/spot/spotOrders';
import { refreshSpotOrders, spotOrderInWork } from './liveSpotOrders';

/** A step of a change that takes an order back. */
export const sendCancelSpotOrder = (order: ExchangeOrder, { send }: Tools) =>
  send(
    () => cancelCustomOrder(order),
    () => getSpotOrder(order.symbol, order.id).pipe(map((now) => (now?.isRunning ? undefined : order.id))),
  );

export const cancelSpotOrder = async (order: ExchangeOrder) => {
  await change({
    thing: spotOrderInWork(order.id),
    what: 'cancel',
    choice: order.id,
    steps: (_, tools) => sendCancelSpotOrder(order, tools),
    tell: tellEnd($st('spot_order_cancelled')),
  });
  await refreshSpotOrders();
};
