import { $st } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { processSpotUIOrderRequest, type SpotUIOrder } from '@/spot/oneClick/spotOrder';
import { confirmOrder } from '@/trade_api/views/confirmOrder';
import { sizeAt } from './sizeAt';

interface Terms {
  /** The price at which the order goes out. */
  trigger?: string;
  /** How far from the best price it may trade, as a part of it; "0" for any price. */
  slippage?: string;
  isAiSlippage?: boolean;
  feeRate?: number;
}

const slippageText = ({ slippage = '0', isAiSlippage }: Terms) => {
  if (!(Number(slippage) > 0)) return $st('fm_staking_disabled');
  const percent = `${new SafeDecimal(slippage).times(100).toFixed()}%`;
  return isAiSlippage ? `${percent} (${$st('one_click_trade_slippage_ai_recommend')})` : percent;
};

const about = (sum: SafeDecimal, decimals: number) =>
  `≈ ${sum.toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).toFixed()}`;

/** Says what the request says: its numbers are cut to the pair's decimals. What the market decides is an estimate. */
export const confirmSpotOrder = (order: SpotUIOrder, terms: Terms = {}) => {
  const { symbol, side, price, curPrice } = order;
  const { trigger, slippage, feeRate } = terms;
  const { baseDisplay: coin, quoteDisplay: quote } = symbol;
  const { amount, spending } = processSpotUIOrderRequest(order);
  const isBuy = side === 'BUY';
  const size = sizeAt({ side, price, amount: String(spending ?? amount) }, curPrice);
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
      ...(size && !price
        ? [
            {
              title: $st('spot_order_receive'),
              value: isBuy
                ? `${about(size.base, symbol.amount)} ${coin}`
                : `${about(size.quote, 2)} ${quote}`,
            },
          ]
        : []),
      ...(size && feeRate !== undefined
        ? [{ title: $st('spot_order_fee'), value: `${about(size.quote.times(feeRate), 4)} ${quote}` }]
        : []),
      ...(slippage === undefined ? [] : [{ title: $st('slippage_limit'), value: slippageText(terms) }]),
    ],
    yes: $st(isBuy ? 'spot_order_buy' : 'spot_order_sell'),
    preference: 'spotTradeOrder',
  });
};
