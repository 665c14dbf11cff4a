import type { GridRange } from '@/base/trade/gridLines';
import { firstIndex, gridLevels } from '@/bot/grid/levels';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Open orders of a grid. Prices are those of the traded pair. */
interface GridOrders extends GridRange {
  /** Size of each order in the base coin. */
  orderSize: Numeric;
  /** Number of sell orders above the price, from the coins that the grid holds for them. */
  sellOrders: Numeric;
}

/**
 * Index of the level without an order: the one at which the grid has traded last. The price is between this level and one of its
 * neighbours, so only the number of sell orders tells on which side it is.
 */
const freeLevelIndex = (levels: readonly SafeDecimal[], price: Numeric, sellOrders: Numeric): number => {
  const last = levels.length - 1;
  const above = firstIndex(levels.length, (i) => levels[i]?.greaterThanOrEqualTo(price) ?? true);
  const below = levels[above]?.equals(price) ? above : above - 1;
  const expected = new SafeDecimal(last).minus(sellOrders).toDecimalPlaces(0, SafeDecimal.ROUND_HALF_UP);
  return Math.min(Math.max(expected.toNumber(), below, 0), above, last);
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
  const passedLevels = levels.filter((level, i) =>
    isRising ? i > freeLevel && level.lessThanOrEqualTo(to) : i < freeLevel && level.greaterThanOrEqualTo(to),
  );
  const value = passedLevels.reduce((sum, level) => sum.plus(level), new SafeDecimal(0)).times(orderSize);
  const fees = value.times(feeRate);
  const base = new SafeDecimal(orderSize).times(passedLevels.length);
  return isRising
    ? { base: base.negated(), quote: value.minus(fees) }
    : { base, quote: value.negated().minus(fees) };
};
