import type { GridRange } from '@/base/trade/gridLines';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { type LiquidationPrice, toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { findPriceIndexInArr, firstIndex, gridLevels } from '@/bot/grid/levels';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Loan {
  /** Start price. */
  price: Numeric;
  /** Size of each order in the base coin. */
  perVolume: Numeric;
  /** Amount in the quote coin for long grids, otherwise in the base coin. */
  borrowed: Numeric;
  trend: string;
  /** Maximum ratio of the debt to the grid's value. */
  liquidationBar?: Numeric;
  /** The user's collateral, which the grid doesn't trade. */
  baseMargin?: Numeric;
  quoteMargin?: Numeric;
}

/**
 * Price at which the debt reaches its limit. The grid's balance changes at each level that the price passes, so this first finds
 * the levels between which the price lies. `sumBelow[i]` is the cost of buying one coin at each level below `levels[i]`.
 */
export const calculateLiquidationPrice = (range: GridRange, loan: Loan): LiquidationPrice => {
  const grid = gridLevels(range);
  const { price, perVolume, trend, baseMargin = 0, quoteMargin = 0 } = loan;
  const volume = new SafeDecimal(perVolume);
  // Minimum value of the grid, in the coin of the loan.
  const minValue = new SafeDecimal(loan.borrowed).div(Number(loan.liquidationBar) || 1);
  if (!grid || !volume.greaterThan(0) || minValue.isNaN() || !new SafeDecimal(price).greaterThan(0))
    return 'unknown';
  if (!minValue.greaterThan(0)) return 'never';
  const { levels, sumBelow } = grid;
  const lastLevel = levels.length - 1;
  // The level nearest to the start price.
  const startLevel = findPriceIndexInArr(levels, price);
  /** Base coins when the price is at a level: the grid sells one part at each level above. */
  const baseAt = (levelIndex: number) => volume.times(lastLevel - levelIndex).plus(baseMargin);

  if (trend === GridFuturesTrend.long) {
    /** Quote coins when the price is at a level: the grid buys one part at each level below. */
    const quoteAt = (levelIndex: number) => volume.times(sumBelow[levelIndex] ?? 0).plus(quoteMargin);
    // The lowest level at which the grid is still worth enough. A binary search finds it, as the value rises with the price.
    const levelIndex = firstIndex(startLevel, (i) =>
      baseAt(i)
        .times(levels[i] ?? 0)
        .plus(quoteAt(i))
        .greaterThanOrEqualTo(minValue),
    );
    const [base, minBaseValue] = [baseAt(levelIndex), minValue.minus(quoteAt(levelIndex))];
    // 0 means that the grid can't be liquidated.
    return toLiquidationPrice(base.isZero() ? 0 : minBaseValue.div(base));
  }

  /** Quote coins when the price is at a level. The grid has no order at `startLevel`. */
  const quoteAt = (levelIndex: number) =>
    volume
      .times(new SafeDecimal(sumBelow[levelIndex + 1] ?? 0).minus(levels[startLevel] ?? 0))
      .plus(quoteMargin);
  // Number of levels that the price can rise before the quote coins no longer pay for the missing base coins.
  const passedLevels = firstIndex(lastLevel - startLevel, (i) => {
    const levelIndex = startLevel + i;
    return minValue
      .minus(baseAt(levelIndex))
      .times(levels[levelIndex + 1] ?? 0)
      .greaterThanOrEqualTo(quoteAt(levelIndex));
  });
  const missingBase = minValue.minus(baseAt(startLevel + passedLevels));
  return toLiquidationPrice(missingBase.isZero() ? 0 : quoteAt(startLevel + passedLevels).div(missingBase));
};
