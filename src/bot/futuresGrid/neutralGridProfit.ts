import type { GridRange } from '@/base/trade/gridLines';
import { findPriceIndexInArr as nearestLevelIndex, gridLevels } from '@/bot/grid/levels';
import { GridTradingCalcProfitPerGrid as profitsPerGrid } from '@/bot/grid/profitPerGrid';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// A neutral futures grid buys below the current price, and sells above it. Its take-profit is a number of trades. The functions
// here estimate the profit after these trades, which the form shows next to that number.

/** A grid without a direction. Prices refer to the traded pair. */
export interface NeutralGrid extends GridRange {
  /** Current price. */
  price: Numeric;
  /** Size of each order in the base coin. */
  perGridVol: Numeric;
  invest: Numeric;
  /** Fee rate as a fraction. Each trade pays it twice, for the purchase and the sale. */
  fee: Numeric;
  /** Profit so far, and number of trades: pairs of a purchase and a sale. */
  profit: Numeric;
  trx: number;
  /** Only for displaying prices, which are inverted for coin-margined grids. */
  mode?: string;
}

/** Part of the investment, including its leverage, that a neutral grid spends on its orders. */
const orderShare = 0.95;

/** Estimated order size before the start. All levels have an order of this size, except the one nearest to the price. */
export const getNoTrendPerGridVolume = (
  range: GridRange,
  { invest, leverage, price, fee }: Record<'invest' | 'leverage' | 'price' | 'fee', Numeric>,
): string => {
  const levels = gridLevels(range)?.levels;
  if (!levels) return '0';
  const priceIndex = nearestLevelIndex(levels, price);
  const cost = levels.reduce(
    (sum, level, i) => (i === priceIndex ? sum : sum.plus(level)),
    new SafeDecimal(0),
  );
  return new SafeDecimal(invest)
    .times(leverage)
    .times(orderShare)
    .div(cost)
    .times(new SafeDecimal(1).minus(fee))
    .toFixed();
};

/**
 * Expected profit at a take-profit that triggers after `totalTrades`, including past ones, and its fraction of the investment.
 * Undefined if that number has been reached already, or a value is missing.
 */
export const getNoTrendTPProfit = (grid: NeutralGrid, totalTrades: Numeric) => {
  const { price, perGridVol, invest, fee, gridType, trx } = grid;
  const [lowest, next] = gridLevels(grid)?.levels ?? [];
  // A fraction of the order's value. Only geometric grids have the same one at all levels.
  const [geometricProfit] = profitsPerGrid(grid, fee);
  const additionalTrades = new SafeDecimal(totalTrades).minus(trx);
  if (!lowest || !next || !geometricProfit || !additionalTrades.greaterThan(0)) return undefined;
  if (![price, perGridVol, invest].every(isPositive)) return undefined;
  const value = new SafeDecimal(price).times(perGridVol);
  const profitPerTrade =
    gridType === 'arithmetic'
      ? next.minus(lowest).times(perGridVol).minus(value.times(fee).times(2))
      : geometricProfit.times(value);
  const profit = profitPerTrade.times(additionalTrades).plus(grid.profit);
  return { profit: profit.toNumber(), ratio: profit.div(invest).toNumber() };
};

/**
 * Prices at which the next trades take place: `min` for a purchase, `max` for a sale. Outside of the grid's range, there is only
 * one of them.
 */
export const getNoTrendTPPriceRange = (grid: GridRange & Pick<NeutralGrid, 'price'>) => {
  const levels = gridLevels(grid)?.levels;
  if (!levels || !isPositive(grid.price)) return undefined;
  const [price, last] = [new SafeDecimal(grid.price), levels.length - 1];
  // The level nearest to the price has no order. Outside of the range, that is the first or last level, so its neighbour is next.
  if (levels[0]?.greaterThan(price)) return { max: levels[1] };
  if (levels[last]?.lessThan(price)) return { min: levels[last - 1] };
  const priceIndex = nearestLevelIndex(levels, price);
  return { min: levels[Math.max(0, priceIndex - 1)], max: levels[priceIndex + 1] };
};
