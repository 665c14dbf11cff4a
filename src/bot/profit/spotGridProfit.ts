import { BotOrderCloseModel, OrderInnerStatus } from '@/base/trade/orderTypes';
import type { GridOrder, GridV4Order, GridV5Order } from '@/bot/read/spotGridRecord';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';
import { profitPercents } from './figures';

// Profit of spot grids, which buy at lower and sell at higher prices within a range. Over time, the servers have introduced several
// types of them. Versions 4 and 5 are the newest, and share `withTotal`. The older ones have the first two functions. `price` is
// the latest price for running grids, and the closing price for closed ones.

/** While the investment is being reserved, the balances in the record are incomplete. */
const isLocking = (innerStatus?: string) => innerStatus === OrderInnerStatus.lockCurrency;

/** Value of a balance of both coins, in the quote coin. */
const valueOf = (base: number, price: number | SafeDecimal, quote: number) =>
  valueAtPrice(base, price).plus(quote);

/**
 * For older grids whose profit is counted in the quote coin. `gridProfit` is that of completed pairs of trades, and
 * `unRealizedProfit` the rest of the total.
 */
export const _calcGridProfitByEarnQuote = <Grid extends GridOrder>(
  grid: Grid,
  innerStatus: string | undefined,
  price: number,
): Grid => {
  const { totalCost, latestBaseAmount, latestQuoteAmount } = grid;
  const canCalculate = totalCost !== 0 && !isLocking(innerStatus);
  // 0 if it can't be calculated. `unRealizedProfit` is then 0, too.
  const totalProfit = canCalculate
    ? valueOf(latestBaseAmount, price, latestQuoteAmount).minus(totalCost).toNumber()
    : 0;
  const gridProfit = grid.gridProfitOriginal - grid.pairedFeeInQuote;
  const unRealizedProfit = totalCost === 0 || totalProfit === 0 ? 0 : totalProfit - gridProfit;
  const profits = { totalProfit, gridProfit, unRealizedProfit };
  return { ...grid, latestPrice: price, ...profits, ...profitPercents(profits, totalCost) };
};

/** Without an amount, the result is 0 even if the price is unknown. */
const inBase = (amount: number, price: number) => (amount === 0 ? 0 : amount / price);

/** For older grids whose profit, like `totalCost`, is counted in the base coin. */
export const _calcGridProfitByEarnBase = <Grid extends GridOrder>(
  grid: Grid,
  innerStatus: string | undefined,
  price: number,
): Grid => {
  const { totalCost, initPrice, latestBaseAmount, latestQuoteAmount } = grid;
  // `initPrice` is 0 until the grid starts.
  const canCalculate = totalCost !== 0 && initPrice !== 0 && !isLocking(innerStatus);
  const totalProfit = canCalculate ? inBase(latestQuoteAmount, price) + latestBaseAmount - totalCost : 0;
  const gridProfit = inBase(grid.gridProfitOriginal, price) - grid.pairedFeeInBase;
  const unRealizedProfit = totalCost === 0 || totalProfit === 0 ? 0 : totalProfit - gridProfit;
  const profits = { totalProfit, gridProfit, unRealizedProfit };
  return { ...grid, latestPrice: price, ...profits, ...profitPercents(profits, totalCost) };
};

type NewerGrid = Pick<
  GridV4Order,
  'totalCost' | 'gridProfitOriginal' | 'profitWithdrawn' | 'totalProfit' | 'isConditionAndNotTriggered'
>;

/**
 * Adds the profits. The total includes withdrawals. `value`: what the coins of the grid are worth. If it is undefined, as it
 * can't be calculated, the total profit stays as it is in the record: 0, or the last one that was calculated.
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

/**
 * For version 4. If a closed grid has sold its coins for USDT, it is valued by the balance before the sale, at the selling price.
 * All others are valued by their current balance, at `price`.
 */
export const _calcGridV4Profit = (
  grid: GridV4Order,
  innerStatus: string | undefined,
  price: number,
  isRunning: boolean,
): GridV4Order => {
  const canCalculate = grid.totalCost !== 0 && !isLocking(innerStatus);
  if (!canCalculate) return withTotal(grid, price, undefined);
  if (isRunning || grid.close_sell_model !== BotOrderCloseModel.TO_USDT)
    return withTotal(grid, price, valueOf(grid.baseAmount, price, grid.quoteAmount));
  const { base_sell_price, quote_sell_price, base_amount_before_sell, quote_amount_before_sell } = grid;
  // Both selling prices are in USDT.
  const salePrice = quote_sell_price ? new SafeDecimal(base_sell_price).div(quote_sell_price) : undefined;
  return withTotal(
    grid,
    price,
    salePrice && valueOf(base_amount_before_sell, salePrice, quote_amount_before_sell),
  );
};

/**
 * For version 5. Running grids are valued by their current balance, and closed ones by the balance before they sold any coins.
 * Unlike in version 4, this is always at `price`.
 */
export const _calcGridV5Profit = (
  grid: GridV5Order,
  innerStatus: string | undefined,
  price: number,
  isRunning: boolean,
): GridV5Order => {
  const { base_amount_before_sell, quote_amount_before_sell, quote_sell_price } = grid;
  const isSoldToUsdt = !isRunning && grid.close_sell_model === BotOrderCloseModel.TO_USDT;
  // A selling price of 0 is unknown.
  const canCalculate =
    grid.totalCost !== 0 && !isLocking(innerStatus) && !(isSoldToUsdt && quote_sell_price === 0);
  if (!canCalculate) return withTotal(grid, price, undefined);
  const value = isRunning
    ? valueOf(grid.baseAmount, price, grid.quoteAmount)
    : valueOf(base_amount_before_sell, price, quote_amount_before_sell);
  return withTotal(grid, price, value);
};
