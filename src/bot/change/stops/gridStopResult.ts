import type { GridRange } from '@/base/trade/gridLines';
import { findPriceIndexInArr, gridLevels } from '@/bot/grid/levels';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface StoppingGrid extends GridRange {
  perVolume: Numeric;
  baseAmount: Numeric;
  quoteAmount: Numeric;
  /** All that was invested, in the quote coin. */
  totalCost: Numeric;
  /** It was earned, though the grid no longer holds it. */
  profitWithdrawn: Numeric;
}

/**
 * What a running grid will have earned in all, in the quote coin, when a stop at a price ends it: on the way there it
 * sells at each line above the latest price, or buys at each below. Nothing while the price isn't known.
 */
export const calcGridStopPNL = (grid: StoppingGrid, stop: Numeric, latest: Numeric): string | undefined => {
  const levels = gridLevels(grid)?.levels;
  if (!levels || !isPositive(latest) || !isPositive(stop)) return undefined;
  const at = findPriceIndexInArr(levels, latest);
  const isRising = new SafeDecimal(stop).greaterThan(latest);
  const passed = levels.filter((level, i) =>
    isRising ? i > at && level.lessThanOrEqualTo(stop) : i < at && level.greaterThanOrEqualTo(stop),
  );
  const traded = new SafeDecimal(grid.perVolume).times(isRising ? -1 : 1);
  const base = traded.times(passed.length).plus(grid.baseAmount);
  const spent = passed.reduce((sum, level) => sum.plus(level), new SafeDecimal(0)).times(traded);
  return base
    .times(stop)
    .plus(grid.quoteAmount)
    .plus(grid.profitWithdrawn)
    .minus(spent)
    .minus(grid.totalCost)
    .toFixed();
};
