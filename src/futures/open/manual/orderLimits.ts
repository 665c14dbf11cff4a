import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { limitOf, type Range } from '@/order/submit/TradeValidator';

// Each pair limits the quantity of an order (in the base coin) and its value (in the quote coin). `getBaseRange` and
// `getQuoteRange` combine both. But the exchange ignores the maximum value for limit orders, so use `maxOrderSizeOf` for the
// maximum of an order.

const tighter = ([min, max]: Range, [otherMin, otherMax]: [min: Numeric, max: Numeric]): Range => [
  SafeDecimal.max(min, otherMin),
  SafeDecimal.min(max, otherMax),
];

/**
 * Minimum and maximum quantity in the base coin. The limits of the value are converted at the price, unless it is unknown (0), or
 * `isQuantityOnly` is set.
 */
export const getBaseRange = (
  symbol: ExchangeSymbol,
  price: Numeric,
  isMarket: boolean,
  isQuantityOnly = false,
): Range => {
  const range = limitOf(symbol, isMarket ? 'marketOrderQuantity' : 'limitOrderQuantity');
  if (isQuantityOnly || Number(price) === 0) return range;
  const [min, max] = limitOf(symbol, 'orderValue');
  return tighter(range, [min.div(price), max.div(price)]);
};

/** Like `getBaseRange`, for the value in the quote coin. `isValueOnly` ignores the limits of the quantity. */
export const getQuoteRange = (
  symbol: ExchangeSymbol,
  price: Numeric,
  isMarket: boolean,
  isValueOnly = false,
): Range => {
  const range = limitOf(symbol, 'orderValue');
  if (isValueOnly || Number(price) === 0) return range;
  const [min, max] = limitOf(symbol, isMarket ? 'marketOrderQuantity' : 'limitOrderQuantity');
  return tighter(range, [min.times(price), max.times(price)]);
};

/** Maximum size of a single order: a quantity if `isBase`, otherwise a value. */
export const maxOrderSizeOf = (
  symbol: ExchangeSymbol,
  price: Numeric,
  { isBase, isMarket }: { isBase: boolean; isMarket: boolean },
): SafeDecimal => {
  // `spending` contains the maximum value, which only applies to market orders.
  const pair = isMarket ? symbol : { ...symbol, limit: { ...symbol.limit, spending: undefined } };
  const [, max] = isBase ? getBaseRange(pair, price, isMarket) : getQuoteRange(pair, price, isMarket);
  return max;
};
