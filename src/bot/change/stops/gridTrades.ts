import type { GridRange } from '@/base/trade/gridLines';
import { firstIndex, gridLevels } from '@/bot/grid/levels';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Open orders of a grid. Prices are those of the traded pair. */
interface GridOrders extends GridRange {
  /** Size of each order in the base coin. */
  orderSize: Numeric;
  /** Number of sell orders above the price, estimated from the coins that the grid holds for them. It can be a fraction. */
  sellOrders: Numeric;
}

/**
 * Index of the level without an order: the one at which the grid has traded last. All levels above it have a sell order, and all
 * below it a buy order.
 *
 * For example, the levels are 100, 110, 120, 130 and 140, and the price is 115. The grid has traded last at 110 if it has three sell
 * orders, or at 120 if it has two.
 */
const freeLevelIndex = (levels: readonly SafeDecimal[], price: Numeric, sellOrders: Numeric): number => {
  const last = levels.length - 1;
  const byOrders = new SafeDecimal(last).minus(sellOrders).toDecimalPlaces(0, SafeDecimal.ROUND_HALF_UP);
  // The number of sell orders is estimated from the grid's coins. So the result is limited to the two levels next to the price, or
  // to the only one if the price is on a level or outside the range.
  const above = firstIndex(levels.length, (i) => levels[i]?.greaterThanOrEqualTo(price) ?? true);
  const below = levels[above]?.equals(price) ? above : above - 1;
  const [lowest, highest] = [Math.max(below, 0), Math.min(above, last)];
  return Math.min(Math.max(byOrders.toNumber(), lowest), highest);
};

/**
 * Changes of a grid's balances while the price moves straight from one price to another: it buys at each level on the way down, or
 * sells at each level on the way up. Undefined if a value is missing.
 */
export const tradesBetween = (
  { orderSize, sellOrders, ...range }: GridOrders,
  from: Numeric,
  to: Numeric,
  feeRate: Numeric,
): { base: SafeDecimal; quote: SafeDecimal } | undefined => {
  const levels = gridLevels(range)?.levels;
  if (!levels || !isPositive(orderSize) || !isPositive(from)) return undefined;
  const freeLevel = freeLevelIndex(levels, from, sellOrders);
  const isRising = new SafeDecimal(to).greaterThan(from);
  const passedLevels = isRising
    ? levels.filter((level, i) => i > freeLevel && level.lessThanOrEqualTo(to))
    : levels.filter((level, i) => i < freeLevel && level.greaterThanOrEqualTo(to));
  const value = passedLevels.reduce((sum, level) => sum.plus(level), new SafeDecimal(0)).times(orderSize);
  const fees = value.times(feeRate);
  const base = new SafeDecimal(orderSize).times(passedLevels.length);
  return isRising
    ? { base: base.negated(), quote: value.minus(fees) }
    : { base, quote: value.negated().minus(fees) };
};
