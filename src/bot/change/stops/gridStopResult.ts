import type { GridRange } from '@/base/trade/gridLines';
import { findPriceIndexInArr as nearestLevelIndex, gridLevels } from '@/bot/grid/levels';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface StoppingGrid extends GridRange {
  /** Amount of each trade, in the base coin. */
  perVolume: Numeric;
  /** Current balances of the bot. */
  baseAmount: Numeric;
  quoteAmount: Numeric;
  /** Total investment in the quote coin. */
  totalCost: Numeric;
  /** Counts as profit, although the grid no longer holds it. */
  profitWithdrawn: Numeric;
  /** Fee rate for selling the coins at the stop; 0 if the user keeps them. */
  feeRate: Numeric;
}

/**
 * Total profit of a running grid in the quote coin if it closes at a stop price. Until then, it sells at each level above the
 * current price, or buys at each level below. Undefined while the price is loading.
 */
export const calcGridStopPNL = (grid: StoppingGrid, stop: Numeric, latest: Numeric): string | undefined => {
  const levels = gridLevels(grid)?.levels;
  if (!levels || !isPositive(latest) || !isPositive(stop)) return undefined;
  // The level nearest to the current price has no order.
  const currentIndex = nearestLevelIndex(levels, latest);
  const isRising = new SafeDecimal(stop).greaterThan(latest);
  const passedLevels = levels.filter((level, i) =>
    isRising
      ? i > currentIndex && level.lessThanOrEqualTo(stop)
      : i < currentIndex && level.greaterThanOrEqualTo(stop),
  );
  // Negative for sales.
  const tradeSize = new SafeDecimal(grid.perVolume).times(isRising ? -1 : 1);
  const base = tradeSize.times(passedLevels.length).plus(grid.baseAmount);
  const tradeValue = passedLevels
    .reduce((sum, level) => sum.plus(level), new SafeDecimal(0))
    .times(tradeSize);
  return base
    .times(stop)
    .times(new SafeDecimal(1).minus(grid.feeRate))
    .plus(grid.quoteAmount)
    .plus(grid.profitWithdrawn)
    .minus(tradeValue)
    .minus(grid.totalCost)
    .toFixed();
};
