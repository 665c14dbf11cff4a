import type { GridRange } from '@/base/trade/gridLines';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { findPriceIndexInArr, gridLevels } from '../grid/levels';
import { isPositive } from '../isPositive';

interface Estimate {
  /** What the bot trades with, and what it keeps as margin. */
  invest?: Numeric;
  extraMargin?: Numeric;
}

/**
 * What becomes of the money in a futures grid that starts at a price: parts for its purchases, its sales and its margin,
 * which add up to 1. Nothing while that isn't known.
 */
export const investmentSplit = (range: GridRange, price: Numeric, { invest, extraMargin }: Estimate) => {
  const levels = gridLevels(range)?.levels;
  if (!levels || !isPositive(price) || !isPositive(invest)) return undefined;
  const own = new SafeDecimal(extraMargin);
  const margin = own.div(own.plus(invest)).toDecimalPlaces(4);
  const traded = new SafeDecimal(1).minus(margin);
  // The line at the price has no order.
  const buy = traded
    .times(findPriceIndexInArr(levels, price))
    .div(levels.length - 1)
    .toDecimalPlaces(4);
  return { buy: buy.toNumber(), sell: traded.minus(buy).toNumber(), margin: margin.toNumber() };
};
