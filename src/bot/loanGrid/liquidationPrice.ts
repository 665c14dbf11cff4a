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
// The examples below are grids with the levels 100, 150 and 200, which start at 150. So levels 0 and 2 have an order each, and level 1
// has none.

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

/** Sum of the prices from one level up to another, both included. */
const sumOfPrices = ({ sumBelow }: GridLevels, from: number, to: number) =>
  new SafeDecimal(sumBelow[to + 1] ?? 0).minus(sumBelow[from] ?? 0);

/** The first level from `from` on that passes a test, or `to` if no level before that one does. */
const findLevel = (from: number, to: number, matches: (level: number) => boolean) =>
  from + firstIndex(to - from, (i) => matches(from + i));

/**
 * Long grids owe the quote coin, and are liquidated if the price falls. This first finds the lowest level at which the grid is
 * still worth enough. Below it, the balance stays the same until the next level, so the price can be calculated.
 *
 * Example: a grid with 4 coins per order owes 500. At level 0, it has 8 coins and no quote coins, which is worth 800. Below, it is
 * liquidated at 500 / 8 = 62.5.
 */
const lowerLiquidationPrice = ({ grid, volume, startLevel, minValue, baseAt, quoteMargin }: GridWithDebt) => {
  const { levels } = grid;
  /** Quote coins when the price is at a level: the grid buys one part at each level below. */
  const quoteAt = (level: number) => volume.times(sumOfPrices(grid, 0, level - 1)).plus(quoteMargin);
  const valueAt = (level: number) =>
    baseAt(level)
      .times(levels[level] ?? 0)
      .plus(quoteAt(level));
  const lowestLevel = findLevel(0, startLevel, (level) => valueAt(level).greaterThanOrEqualTo(minValue));
  const base = baseAt(lowestLevel);
  const minBaseValue = minValue.minus(quoteAt(lowestLevel));
  // 0 means that the grid can't be liquidated.
  return base.isZero() ? 0 : minBaseValue.div(base);
};

/**
 * Other grids owe the base coin, and are liquidated if the price rises. They sell their base coins on the way, so their quote coins
 * must suffice to buy back what they owe. This first finds the level above which they no longer do.
 *
 * Example: a grid with 6 coins per order owes 5. It has kept 6 * 100 quote coins for the order at level 0, and gets 6 * 200 by
 * selling its last coins at level 2. These 1800 quote coins suffice for the 5 coins up to a price of 1800 / 5 = 360.
 */
const upperLiquidationPrice = ({
  grid,
  volume,
  startLevel,
  minValue: requiredBase,
  baseAt,
  quoteMargin,
}: GridWithDebt) => {
  const lastLevel = grid.levels.length - 1;
  const keptForPurchases = volume.times(sumOfPrices(grid, 0, startLevel - 1));
  /** Quote coins when the price has risen to a level. */
  const quoteAt = (level: number) => {
    const proceeds = volume.times(sumOfPrices(grid, startLevel + 1, level));
    return keptForPurchases.plus(proceeds).plus(quoteMargin);
  };
  const missingBaseAt = (level: number) => requiredBase.minus(baseAt(level));
  /** Whether the grid is liquidated on the way from this level to the next one. Its balance stays the same in between. */
  const isLiquidatedAbove = (level: number) => {
    const costAtNextLevel = missingBaseAt(level).times(grid.levels[level + 1] ?? 0);
    return costAtNextLevel.greaterThanOrEqualTo(quoteAt(level));
  };
  const highestLevel = findLevel(startLevel, lastLevel, isLiquidatedAbove);
  const missingBase = missingBaseAt(highestLevel);
  // 0 means that the grid can't be liquidated.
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
