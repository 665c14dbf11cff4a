import { Text } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { toTimestamp } from '@/network/answer/fields';
import { isFilledSpotLite, readSpotLiteOrder, type SpotLiteOrder } from '@/spot/oneClick/spotLiteOrders';
import { isPurchase } from '@/spot/orders/isPurchase';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { SpotOrderRow } from './SpotOrderRow';
import { useSpotChangeInfo } from './useSpotChangeInfo';
import { useSpotOrderTexts } from './useSpotOrderTexts';

/**
 * - `filled`: completely.
 * - `cancelled`: not filled, or only in part.
 * - `unknown`: for example for market purchases by value, as the server doesn't record the ordered value.
 */
type Outcome = 'filled' | 'cancelled' | 'unknown';

export interface EndedOrderData {
  symbol: string;
  isBuy?: boolean;
  outcome: Outcome;
  /** Ordered quantity in the base coin. Undefined for orders by value, and if the server omits it. */
  orderedAmount?: number;
  /** Ordered value in the quote coin. Only known for one-click purchases. */
  orderedValue?: number;
  /** Filled quantity in the base coin. */
  filled: number;
  /** Average price of the fills. */
  average?: number;
  /** Limit price. 0 or undefined for market orders. */
  price?: number;
  time: number;
}

/** An ended order: how much was filled, and how the price has changed since. */
export const EndedOrder = ({
  symbol: key,
  isBuy,
  outcome,
  orderedAmount,
  orderedValue,
  filled,
  average,
  price,
  time,
}: EndedOrderData) => {
  const st = useStr();
  const style = useStyle(styles);
  const symbol = useSymbolWithDefault(key);
  const { amountText, valueText, sizeText } = useSpotOrderTexts(symbol);
  const { base, quote } = symbol;
  const change = useSpotChangeInfo({ base, quote, average, filled }, usePageActive());

  const filledPartText = (part: string) => st('spot_order_filled_part', { filled: part });
  const outcomeText = () => {
    if (outcome === 'filled') return st('spot_order_filled');
    if (outcome === 'cancelled') {
      const cancelled = st('order_state_canceled');
      return filled > 0 ? `${cancelled} · ${filledPartText(amountText(filled))}` : cancelled;
    }
    // Users can compare the filled value with the one that they have ordered.
    return filled && average ? filledPartText(valueText(filled * average)) : '--';
  };

  /** What was ordered, such as "0.5 BTC at 60,000 USDT", or "0.5 BTC at the best price" for market orders. */
  const orderedText = () => {
    if (price) return sizeText(orderedAmount ?? filled, price);
    // "--" if both are unknown.
    const size = orderedValue === undefined ? amountText(orderedAmount) : valueText(orderedValue);
    return st('spot_order_at_best', { amount: size });
  };
  const sizeAndPriceText = () => {
    const isLimitOrder = Boolean(price);
    // For market orders with an unknown outcome, only the fills are known.
    const areFillsShown = outcome === 'filled' || (outcome === 'unknown' && !isLimitOrder);
    return areFillsShown && average ? sizeText(filled, average) : orderedText();
  };
  return (
    <SpotOrderRow
      symbol={key}
      isBuy={isBuy}
      fact={sizeAndPriceText()}
      note={outcomeText()}
      aside={
        change && (
          <Text style={[style.change, style[change.color]]}>
            {st('spot_order_since', { percent: change.changeRate })}
          </Text>
        )
      }
      time={time}
    />
  );
};

const outcomeOf = (amount: number, filled: number): Outcome => {
  if (Number.isNaN(amount) || Number.isNaN(filled)) return 'unknown';
  if (filled <= 0) return 'cancelled';
  // Orders by value have no ordered quantity.
  if (amount === 0) return 'unknown';
  return filled >= amount ? 'filled' : 'cancelled';
};

export const toEndedOrder = (order: SpotOrder): EndedOrderData => {
  const { side, amount = Number.NaN, price, filled_amount: filled, avgDealPrice } = order.exchangeCustomOrder;
  return {
    symbol: order.symbol,
    isBuy: isPurchase(side),
    outcome: outcomeOf(amount, filled),
    // 0 for orders by value, `NaN` if the server omits it.
    orderedAmount: amount || undefined,
    filled,
    average: avgDealPrice,
    price,
    time: order.lastTradeTime ?? order.timestamp,
  };
};

const outcomeOfOneClick = (order: SpotLiteOrder): Outcome => {
  // The order has ended, but a status that the app doesn't know is read as "open".
  if (order.status === 'open') return 'unknown';
  return isFilledSpotLite(order) ? 'filled' : 'cancelled';
};

export const toEndedOneClickOrder = (order: SpotLiteOrder): EndedOrderData => {
  const { wanted, ...details } = readSpotLiteOrder(order);
  return {
    ...details,
    outcome: outcomeOfOneClick(order),
    ...(details.isBuy ? { orderedValue: wanted } : { orderedAmount: wanted || undefined }),
    time: toTimestamp(order.close_time) || order.create_time,
  };
};

const styles = createStyles((t) => ({
  change: { ...font.label, fontVariant: ['tabular-nums'] },
  normal: { color: t.secondary },
  increase: { color: t.increase },
  decrease: { color: t.decrease },
}));
