import { BotOrderCloseModel, OrderInnerStatus } from '@/base/trade/orderTypes';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import type { GridV4Order, GridV5Order } from '@/bot/read/spotGridVersions';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';
import { profitPercents } from './figures';

// Profit of spot grids, which buy at lower and sell at higher prices within a range. The total profit is the value of a grid's coins
// minus its cost. The grid profit is that of completed pairs of trades, and the unrealized profit the rest of the total.
//
// Over time, the servers have introduced several types of grids. Versions 4 and 5 are the newest. In all functions, `price` is the
// latest price for running grids, and the closing price for closed ones.

/** Whether a grid has received its investment. While this is being reserved, the balances in the record are incomplete. */
const hasInvestment = ({ totalCost }: Pick<GridOrder, 'totalCost'>, innerStatus?: string) =>
  totalCost !== 0 && innerStatus !== OrderInnerStatus.lockCurrency;

/** Value of a balance of both coins, in the quote coin. */
const valueOf = (base: number, price: number | SafeDecimal, quote: number) =>
  valueAtPrice(base, price).plus(quote);

/** Adds the profits of an older grid. `totalProfit` is 0 if it can't be calculated. */
const withProfits = <Grid extends GridOrder>(
  grid: Grid,
  price: number,
  { totalProfit, gridProfit }: Pick<GridOrder, 'totalProfit' | 'gridProfit'>,
): Grid => {
  // A total of 0 counts as unknown, as a calculated one is hardly ever exactly 0. There is no unrealized profit then.
  const unRealizedProfit = totalProfit === 0 ? 0 : totalProfit - gridProfit;
  const profits = { totalProfit, gridProfit, unRealizedProfit };
  return { ...grid, latestPrice: price, ...profits, ...profitPercents(profits, grid.totalCost) };
};

/** For older grids whose cost and profit are counted in the quote coin. */
export const _calcGridProfitByEarnQuote = <Grid extends GridOrder>(
  grid: Grid,
  innerStatus: string | undefined,
  price: number,
): Grid => {
  const { totalCost, latestBaseAmount, latestQuoteAmount } = grid;
  return withProfits(grid, price, {
    totalProfit: hasInvestment(grid, innerStatus)
      ? valueOf(latestBaseAmount, price, latestQuoteAmount).minus(totalCost).toNumber()
      : 0,
    gridProfit: grid.gridProfitOriginal - grid.pairedFeeInQuote,
  });
};

/** Converts an amount of the quote coin. Without an amount, the result is 0 even if the price is unknown. */
const inBase = (amount: number, price: number) => (amount === 0 ? 0 : amount / price);

/** For older grids whose cost and profit are counted in the base coin. The server's `gridProfitOriginal` is in the quote coin. */
export const _calcGridProfitByEarnBase = <Grid extends GridOrder>(
  grid: Grid,
  innerStatus: string | undefined,
  price: number,
): Grid => {
  const { totalCost, initPrice, latestBaseAmount, latestQuoteAmount } = grid;
  // `initPrice` is 0 until the grid starts.
  const canCalculate = initPrice !== 0 && hasInvestment(grid, innerStatus);
  return withProfits(grid, price, {
    totalProfit: canCalculate ? inBase(latestQuoteAmount, price) + latestBaseAmount - totalCost : 0,
    gridProfit: inBase(grid.gridProfitOriginal, price) - grid.pairedFeeInBase,
  });
};

type NewerGrid = Pick<
  GridV4Order,
  'totalCost' | 'gridProfitOriginal' | 'profitWithdrawn' | 'totalProfit' | 'isConditionAndNotTriggered'
>;

/**
 * Adds the profits of a grid of version 4 or 5, whose coins are worth `value`. Withdrawn profit is no longer in that value, but
 * counts for the total. Without a value, the total profit stays as it is in the record: 0, or the last one that was calculated.
 */
const withTotal = <Grid extends NewerGrid>(
  grid: Grid,
  price: number,
  value: SafeDecimal | undefined,
): Grid => {
  const { gridProfitOriginal, profitWithdrawn, isConditionAndNotTriggered: isWaiting } = grid;
  // The investment is valued at the start. Until then it is worth as much as its coins, and there is no profit.
  const totalCost = isWaiting && value ? value.toNumber() : grid.totalCost;
  const total = value ? value.plus(profitWithdrawn).minus(totalCost) : new SafeDecimal(grid.totalProfit);
  const profits = {
    totalProfit: total.toNumber(),
    gridProfit: gridProfitOriginal,
    unRealizedProfit: total.minus(gridProfitOriginal).toNumber(),
  };
  return { ...grid, totalCost, latestPrice: price, ...profits, ...profitPercents(profits, totalCost) };
};

/** Whether a grid of version 4 or 5 sold its coins for USDT when it closed. */
const isSoldForUsdt = (grid: GridV4Order, isRunning: boolean) =>
  !isRunning && grid.close_sell_model === BotOrderCloseModel.TO_USDT;

/** Whether the record of a grid of version 4 or 5 is complete enough to calculate the total profit. */
const hasAllAmounts = (grid: GridV4Order, innerStatus: string | undefined, isRunning: boolean) => {
  if (!hasInvestment(grid, innerStatus)) return false;
  if (!isSoldForUsdt(grid, isRunning)) return true;
  // Without a selling price, the closing sale isn't fully recorded. This matters for version 5, too, although it ignores that price.
  return grid.quote_sell_price !== 0;
};

// Versions 4 and 5 define the total profit differently if a closed grid has sold its coins for USDT: version 4 by the selling price,
// version 5 by the closing price. For example, 5 BTC were sold at 90, and the closing price is 100: their value is 450 in version 4,
// and 500 in version 5.

/** For version 4. Sold coins count at their selling price, all others at `price`. */
export const _calcGridV4Profit = (
  grid: GridV4Order,
  innerStatus: string | undefined,
  price: number,
  isRunning: boolean,
): GridV4Order => {
  if (!hasAllAmounts(grid, innerStatus, isRunning)) return withTotal(grid, price, undefined);
  if (!isSoldForUsdt(grid, isRunning))
    return withTotal(grid, price, valueOf(grid.baseAmount, price, grid.quoteAmount));
  // Both selling prices are in USDT.
  const salePrice = new SafeDecimal(grid.base_sell_price).div(grid.quote_sell_price);
  const value = valueOf(grid.base_amount_before_sell, salePrice, grid.quote_amount_before_sell);
  return withTotal(grid, price, value);
};

/** For version 5. All coins count at `price`, also those that the closing has sold. */
export const _calcGridV5Profit = (
  grid: GridV5Order,
  innerStatus: string | undefined,
  price: number,
  isRunning: boolean,
): GridV5Order => {
  if (!hasAllAmounts(grid, innerStatus, isRunning)) return withTotal(grid, price, undefined);
  const value = isRunning
    ? valueOf(grid.baseAmount, price, grid.quoteAmount)
    : valueOf(grid.base_amount_before_sell, price, grid.quote_amount_before_sell);
  return withTotal(grid, price, value);
};
