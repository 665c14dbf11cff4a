import { OrderInnerStatus } from '@/base/trade/orderTypes';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { GridFuturesInvestmentFrom } from '@/bot/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';
import { profitPercents } from './figures';
import { type SettledFunds, settledProfitOf } from './settledProfit';

// All profits of futures grids count since the start, before a leader's share. They include profit that the grid has paid out,
// and profit that became part of its investment.
//
// `_calcGridV4FuturesProfit` calculates them for a single grid. `hedgeGridProfit` does so for the two grids of a hedge, with
// functions of this file.

/** State and price for which the profit is calculated. */
export interface ProfitInputs {
  innerStatus?: string;
  price: number;
  isRunning: boolean;
  /** Reason for closing. */
  msg?: string;
}

/** The bot closed before trading, as its investment could not be reserved. */
const notEnoughBalance = 'not_enough_balance_when_lock';

type GridFunds = SettledFunds &
  Pick<
    FuturesGridOrder,
    | 'margin_balance'
    | 'position'
    | 'position_open_price'
    | 'totalProfit'
    | 'unlock_quote_amount'
    | 'quote_amount_sell'
  >;

/** Total profit: at the current price while running, or from the released funds after closing. */
export const totalOfGrid = (
  grid: GridFunds,
  investment: Numeric,
  released: SafeDecimal,
  inputs: ProfitInputs,
) => {
  const { price, isRunning, innerStatus, msg } = inputs;
  // Funds with which the grid has neither gained nor lost since its start. `settledProfitOf` returns the reinvested profit, which
  // `investment` includes, and the payouts, which the grid no longer has. For example, with 100 invested and 30 paid out, 70 are
  // enough.
  const breakEvenFunds = new SafeDecimal(investment).minus(settledProfitOf(grid));
  if (!isRunning) return msg === notEnoughBalance ? new SafeDecimal(0) : released.minus(breakEvenFunds);
  const isStarting =
    innerStatus === OrderInnerStatus.lockCurrency || innerStatus === OrderInnerStatus.prepare;
  if (isStarting) return new SafeDecimal(grid.totalProfit);
  const openProfit = valueAtPrice(grid.position, new SafeDecimal(price).minus(grid.position_open_price));
  return openProfit.plus(grid.margin_balance).minus(breakEvenFunds);
};

/** Funds that the grid released when it closed. Locked grids have proceeds in addition: see `lockedProceedsOf`. */
export const releasedFundsOf = (grid: GridFunds) =>
  new SafeDecimal(grid.unlock_quote_amount).plus(grid.quote_amount_sell);

/**
 * `gridProfit` is that of all trades, and `unRealizedProfit` that of the open position. The total also contains the results of
 * closed parts of the position.
 */
export interface Profits {
  totalProfit: number;
  gridProfit: number;
  unRealizedProfit: number;
}

/** Percentages of the investment, also under the names that pages of futures grids use. */
export const percentagesOf = (profits: Profits, cost: number) => {
  const percents = profitPercents(profits, cost);
  return {
    ...percents,
    total_profit_percentage: percents.totalProfitPercent,
    grid_profit_percentage: percents.gridProfitPercent,
  };
};

/** Adds the profits to the record of a grid. `profit_reduce`: profit of the parts of its position that were closed. */
export const withProfits = <
  Grid extends Pick<FuturesGridOrder, 'totalCost' | 'gridProfitOriginal' | 'profit_reduce'>,
>(
  grid: Grid,
  price: number,
  totalProfit: number,
): Grid => {
  const { gridProfitOriginal: gridProfit, profit_reduce: reducedProfit } = grid;
  const unRealizedProfit = totalProfit - gridProfit - reducedProfit;
  const profits = { totalProfit, gridProfit, unRealizedProfit };
  return { ...grid, latestPrice: price, ...profits, ...percentagesOf(profits, grid.totalCost) };
};

/**
 * Proceeds of the quote coins that a locked grid has sold at its end. The user can't withdraw the coins of such a grid before a
 * certain date. The server only reports the proceeds in dollars, so they are converted back to the quote coin.
 */
const lockedProceedsOf = ({ locked_order, unlock_usdt_amount, closed_quote_price }: FuturesGridOrder) =>
  locked_order && unlock_usdt_amount
    ? new SafeDecimal(unlock_usdt_amount).div(closed_quote_price || Number.NaN)
    : new SafeDecimal(0);

/** Adds the profits of a single grid to its record. */
export const _calcGridV4FuturesProfit = (grid: FuturesGridOrder, inputs: ProfitInputs): FuturesGridOrder => {
  const investment = new SafeDecimal(grid.quote_investment).plus(grid.extra_margin);
  const isPaidByBonus = grid.investment_from === GridFuturesInvestmentFrom.FUTURE_GRID_BONUS;
  // A bonus counts as investment, but isn't released. The balance before the grid sold its position includes it.
  const released = isPaidByBonus
    ? new SafeDecimal(grid.quote_amount_before_sell)
    : releasedFundsOf(grid).plus(lockedProceedsOf(grid));
  const total = totalOfGrid(grid, investment, released, inputs).toNumber();
  if (!isPaidByBonus || inputs.isRunning) return withProfits(grid, inputs.price, total);
  // At the end, the exchange covers the loss of its bonus: the user can only lose the margin that was added to it.
  return withProfits(grid, inputs.price, Math.max(0 - grid.extra_margin, total));
};
