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

export interface EndedOrderData {
  symbol: string;
  isBuy?: boolean;
  /** Ordered quantity in the base coin. 0 for orders by value, `NaN` if unknown. */
  amount: number;
  /** Ordered value in the quote coin. Only known for one-click purchases. */
  budget?: number;
  filled: number;
  /** Undefined if unknown, as for market orders by value: their records contain neither this nor the ordered value. */
  isFullyFilled?: boolean;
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
  amount,
  budget,
  filled,
  isFullyFilled,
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
  const isFillUnknown = isFullyFilled === undefined;
  const filledPartText = (part: string) => st('spot_order_filled_part', { filled: part });
  /** How much was filled. */
  const note = () => {
    if (isFullyFilled) return st('spot_order_filled');
    // Shows the value, which users can compare with the value that they have ordered.
    if (isFillUnknown) return filled && average ? filledPartText(valueText(filled * average)) : '--';
    const cancelled = st('order_state_canceled');
    return filled > 0 ? `${cancelled} · ${filledPartText(amountText(filled))}` : cancelled;
  };
  /** Size and price of the order, such as "0.5 BTC at 60,000 USDT". */
  const fact = () => {
    const executed = average ? sizeText(filled, average) : undefined;
    if (isFullyFilled && executed) return executed;
    // Other limit orders show what was ordered.
    if (price) return sizeText(amount || filled, price);
    // Market orders by value: the ordered value is unknown.
    if (isFillUnknown && executed) return executed;
    // Market orders that were cancelled show what was ordered, or "--" if that is unknown.
    const ordered = budget === undefined ? amountText(amount || Number.NaN) : valueText(budget);
    return st('spot_order_at_best', { amount: ordered });
  };
  return (
    <SpotOrderRow
      symbol={key}
      isBuy={isBuy}
      fact={fact()}
      note={note()}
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

/** Undefined if unknown, as for market orders by value, which have no ordered quantity. */
const isFilledCompletely = (amount: number, filled: number): boolean | undefined => {
  if (Number.isNaN(amount) || Number.isNaN(filled)) return undefined;
  if (filled <= 0) return false;
  return amount === 0 ? undefined : filled >= amount;
};

export const toEndedOrder = (order: SpotOrder): EndedOrderData => {
  const { side, amount = Number.NaN, price, filled_amount: filled, avgDealPrice } = order.exchangeCustomOrder;
  return {
    symbol: order.symbol,
    isBuy: isPurchase(side),
    amount,
    filled,
    isFullyFilled: isFilledCompletely(amount, filled),
    average: avgDealPrice,
    price,
    time: order.lastTradeTime ?? order.timestamp,
  };
};

export const toEndedOneClickOrder = (order: SpotLiteOrder): EndedOrderData => {
  const { wanted, ...details } = readSpotLiteOrder(order);
  return {
    ...details,
    ...(details.isBuy ? { amount: 0, budget: wanted } : { amount: wanted }),
    // An unknown status is read as "open".
    isFullyFilled: order.status === 'open' ? undefined : isFilledSpotLite(order),
    time: toTimestamp(order.close_time) || order.create_time,
  };
};

const styles = createStyles((t) => ({
  change: { ...font.label, fontVariant: ['tabular-nums'] },
  normal: { color: t.secondary },
  increase: { color: t.increase },
  decrease: { color: t.decrease },
}));
