import type { GridRange } from '@/base/trade/gridLines';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { type LiquidationPrice, toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import {
  findPriceIndexInArr as nearestLevelIndex,
  firstIndex,
  type GridLevels,
  gridLevels,
} from '@/bot/grid/levels';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Some grids trade with borrowed funds. If the value of the grid falls too close to its debt, the server liquidates it. The form
// for a new grid shows the expected price at which this happens. For example, a grid that has borrowed 700 USDT, and whose debt may
// be 70% of its value, is liquidated below a value of 1000 USDT.
//
// `sumBelow[level]` is the sum of the prices of all levels below `levels[level]`. `firstIndex(count, test)` returns the first index
// from 0 to `count - 1` that passes the test, or `count` if none does.
//
// The examples below are grids with levels at 100, 150 and 200, which start at 150. So `sumBelow` is 0, 100, 250 and 450, and the
// start level is 1.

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

/** A grid whose balance changes at each level that the price passes. Levels are given by their index. */
interface GridWithDebt {
  grid: GridLevels;
  /** Size of each order in the base coin. */
  volume: SafeDecimal;
  /** The level nearest to the start price, at which the grid has no order. */
  startLevel: number;
  /** Value below which the grid is liquidated, in the borrowed coin: the quote coin for long grids, otherwise the base coin. */
  minValue: SafeDecimal;
  /** Base coins when the price is at a level: the grid sells one part at each level above. */
  baseAt: (level: number) => SafeDecimal;
  quoteMargin: Numeric;
}

/**
 * Long grids owe the quote coin, and are liquidated if the price falls. This first finds the lowest level at which the grid is
 * still worth enough. Below it, the balance stays the same until the next level, so the price can be calculated.
 *
 * Example: a grid with 4 coins per order owes 500. At level 0, it has 8 coins and no quote coins, which is worth 800. Below, it is
 * liquidated at 500 / 8 = 62.5.
 */
const lowerLiquidationPrice = ({ grid, volume, startLevel, minValue, baseAt, quoteMargin }: GridWithDebt) => {
  const { levels, sumBelow } = grid;
  /** Quote coins when the price is at a level: the grid buys one part at each level below. */
  const quoteAt = (level: number) => volume.times(sumBelow[level] ?? 0).plus(quoteMargin);
  const valueAt = (level: number) =>
    baseAt(level)
      .times(levels[level] ?? 0)
      .plus(quoteAt(level));
  const lowestLevel = firstIndex(startLevel, (level) => valueAt(level).greaterThanOrEqualTo(minValue));
  const base = baseAt(lowestLevel);
  const minBaseValue = minValue.minus(quoteAt(lowestLevel));
  // 0 means that the grid can't be liquidated.
  return base.isZero() ? 0 : minBaseValue.div(base);
};

/**
 * Other grids owe the base coin, and are liquidated if the price rises. They have sold a part of their base coins, so the quote
 * coins must suffice to buy the missing ones. This first finds the level above which they no longer do.
 *
 * Example: a grid with 4.8 coins per order owes 4 coins. At level 2, it has sold all coins, and has 4.8 * (100 + 200) = 1440 quote
 * coins. They suffice for 4 coins up to a price of 1440 / 4 = 360.
 */
const upperLiquidationPrice = ({ grid, volume, startLevel, minValue, baseAt, quoteMargin }: GridWithDebt) => {
  const { levels, sumBelow } = grid;
  /** Sum of the prices of all orders up to a level. The start level has no order. */
  const orderPricesUpTo = (level: number) => {
    const levelPrices = new SafeDecimal(sumBelow[level + 1] ?? 0);
    return levelPrices.minus(levels[startLevel] ?? 0);
  };
  /** Quote coins at a level above the start: the money for purchases below the start, and the proceeds of the sales since. */
  const quoteAt = (level: number) => volume.times(orderPricesUpTo(level)).plus(quoteMargin);
  /** Base coins that the quote coins must be able to buy. */
  const requiredBase = minValue;
  const missingBaseAt = (level: number) => requiredBase.minus(baseAt(level));
  /** Whether the grid is liquidated on the way from this level to the next one. Its balance stays the same in between. */
  const isLiquidatedAbove = (level: number) => {
    const costAtNextLevel = missingBaseAt(level).times(levels[level + 1] ?? 0);
    return costAtNextLevel.greaterThanOrEqualTo(quoteAt(level));
  };
  // If the grid isn't liquidated between two levels, this results in the last level.
  const levelsAboveStart = levels.length - 1 - startLevel;
  const highestLevel = startLevel + firstIndex(levelsAboveStart, (i) => isLiquidatedAbove(startLevel + i));
  const missingBase = missingBaseAt(highestLevel);
  return missingBase.isZero() ? 0 : quoteAt(highestLevel).div(missingBase);
};

/** Price at which the debt reaches its limit. */
export const calculateLiquidationPrice = (range: GridRange, loan: Loan): LiquidationPrice => {
  const grid = gridLevels(range);
  const { price, trend, baseMargin = 0, quoteMargin = 0 } = loan;
  const volume = new SafeDecimal(loan.perVolume);
  const minValue = new SafeDecimal(loan.borrowed).div(Number(loan.liquidationBar) || 1);
  if (!grid || !volume.greaterThan(0) || minValue.isNaN() || !new SafeDecimal(price).greaterThan(0))
    return 'unknown';
  if (!minValue.greaterThan(0)) return 'never';
  const lastLevel = grid.levels.length - 1;
  const startLevel = nearestLevelIndex(grid.levels, price);
  const baseAt = (level: number) => volume.times(lastLevel - level).plus(baseMargin);
  const gridWithDebt = { grid, volume, startLevel, minValue, baseAt, quoteMargin };
  return toLiquidationPrice(
    trend === GridFuturesTrend.long
      ? lowerLiquidationPrice(gridWithDebt)
      : upperLiquidationPrice(gridWithDebt),
  );
};
