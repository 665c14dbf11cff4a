import type { GridRange } from '@/base/trade/gridLines';
import { findPriceIndexInArr as nearestLevelIndex, gridLevels } from '@/bot/grid/levels';
import { GridTradingCalcProfitPerGrid as profitsPerGrid } from '@/bot/grid/profitPerGrid';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// A neutral futures grid buys below the current price, and sells above it. Its take-profit is a number of trades. The form shows
// what to expect next to that number: the profit after these trades, and the prices of the next ones.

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

/** Expected profit of a purchase and the sale one level above, after fees. Undefined for an invalid grid. */
const profitPerTradeOf = (grid: NeutralGrid): SafeDecimal | undefined => {
  const { price, perGridVol, fee } = grid;
  const [lowest, next] = gridLevels(grid)?.levels ?? [];
  // As a fraction of the order's value. Empty if the grid has too many levels.
  const [profitRatio] = profitsPerGrid(grid, fee);
  if (!lowest || !next || !profitRatio) return undefined;
  const orderValue = new SafeDecimal(price).times(perGridVol);
  // Arithmetic grids have the same distance between all levels, geometric ones the same ratio.
  return grid.gridType === 'arithmetic'
    ? next.minus(lowest).times(perGridVol).minus(orderValue.times(fee).times(2))
    : profitRatio.times(orderValue);
};

/**
 * Expected profit at a take-profit that triggers after `totalTrades`, including past ones, and its fraction of the investment.
 * Undefined if that number has been reached already, or a value is missing.
 */
export const getNoTrendTPProfit = (grid: NeutralGrid, totalTrades: Numeric) => {
  const { price, perGridVol, invest, trx } = grid;
  const additionalTrades = new SafeDecimal(totalTrades).minus(trx);
  if (!additionalTrades.greaterThan(0)) return undefined;
  if (![price, perGridVol, invest].every(isPositive)) return undefined;
  const profitPerTrade = profitPerTradeOf(grid);
  if (!profitPerTrade) return undefined;
  const profit = profitPerTrade.times(additionalTrades).plus(grid.profit);
  return { profit: profit.toNumber(), ratio: profit.div(invest).toNumber() };
};

/**
 * Prices of the next trades: `min` for a purchase, `max` for a sale. The level nearest to the current price has no order, so these
 * are its neighbours. For example, a grid with levels at 100, 150 and 200 trades next:
 *
 * - at a price of 160: at 100 or 200,
 * - at a price of 90, below the range: at 150, as 100 is the nearest level,
 * - at a price of 110: at 150. No purchase can follow, so `min` is 100, the lower limit of the range.
 */
const nextTradePrices = (grid: GridRange & Pick<NeutralGrid, 'price'>) => {
  const levels = gridLevels(grid)?.levels;
  if (!levels || !isPositive(grid.price)) return undefined;
  const [price, last] = [new SafeDecimal(grid.price), levels.length - 1];
  if (levels[0]?.greaterThan(price)) return { max: levels[1] };
  if (levels[last]?.lessThan(price)) return { min: levels[last - 1] };
  const priceIndex = nearestLevelIndex(levels, price);
  return { min: levels[priceIndex - 1] ?? levels[0], max: levels[priceIndex + 1] };
};
export { nextTradePrices as getNoTrendTPPriceRange };
