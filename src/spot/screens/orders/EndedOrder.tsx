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
  /** Quantity in the base coin. 0 for orders by value. */
  amount: number;
  /** Ordered value in the quote coin. Only known for one-click purchases. */
  budget?: number;
  filled: number;
  /** Whether the order was filled completely. Undefined if unknown, as for market orders by value: records don't contain it. */
  isFullyFilled?: boolean;
  average?: number;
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
  const partlyFilledText = () =>
    `${st('order_state_canceled')} · ${st('spot_order_filled_part', { filled: amountText(filled) })}`;
  const note = () => {
    // The value lets users compare with what they have ordered.
    if (isFullyFilled === undefined)
      return filled && average ? st('spot_order_filled_part', { filled: valueText(filled * average) }) : '--';
    if (isFullyFilled) return st('spot_order_filled');
    return filled > 0 ? partlyFilledText() : st('order_state_canceled');
  };
  /** Size and price of the order, such as "0.5 BTC at 60,000 USDT". */
  const fact = () => {
    // Completely filled: what was executed, at its average price.
    if (isFullyFilled && average) return sizeText(filled, average);
    // A limit order that wasn't filled completely: what was ordered, at the limit price.
    if (price) return sizeText(amount || filled, price);
    // The ordered quantity is unknown, as for market orders by value: what was executed.
    if (isFullyFilled === undefined && average) return sizeText(filled, average);
    // A market order that was cancelled before it was filled completely. An unknown amount is shown as "--".
    return st('spot_order_at_best', {
      amount: budget === undefined ? amountText(amount || Number.NaN) : valueText(budget),
    });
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
