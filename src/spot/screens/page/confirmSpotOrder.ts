import { $st } from '@/base/texts/translate';
import { processSpotUIOrderRequest, type SpotUIOrder } from '@/spot/oneClick/spotOrder';
import { confirmOrder } from '@/trade_api/views/confirmOrder';

/** Says what the request says: its numbers are cut to the pair's decimals. `trigger`: at which the order goes out. */
export const confirmSpotOrder = (order: SpotUIOrder, trigger?: string) => {
  const { symbol, side, price } = order;
  const { baseDisplay: coin, quoteDisplay: quote } = symbol;
  const { amount, spending } = processSpotUIOrderRequest(order);
  return confirmOrder({
    title: $st('spot_order_confirm'),
    rows: [
      { title: $st('spot_order_pair'), value: `${coin}/${quote}` },
      ...(trigger === undefined ? [] : [{ title: $st('spot_order_trigger'), value: `${trigger} ${quote}` }]),
      { title: $st('spot_order_price'), value: price ? `${price} ${quote}` : $st('spot_order_best_price') },
      {
        title: $st('spot_order_amount'),
        value: spending === undefined ? `${String(amount)} ${coin}` : `${String(spending)} ${quote}`,
      },
    ],
    yes: $st(side === 'BUY' ? 'spot_order_buy' : 'spot_order_sell'),
    preference: 'spotTradeOrder',
  });
};
