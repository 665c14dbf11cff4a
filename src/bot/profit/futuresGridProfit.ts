import { OrderInnerStatus } from '@/base/trade/orderTypes';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { GridFuturesInvestmentFrom } from '@/bot/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';
import { profitPercents } from './figures';
import { gridPayoutOf, type SettledFunds } from './settledProfit';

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

/**
 * Total profit: the grid's funds and payouts, minus what the user has paid in. `investment` includes reinvested profit. `finalFunds`
 * are the funds of a closed grid.
 *
 * For example, the user has paid in 100, and the grid has reinvested a profit of 20 and paid out 30. Its `investment` is then 120.
 * With funds of 90, the total profit is 90 + 30 − (120 − 20) = 20.
 */
export const totalOfGrid = (
  grid: GridFunds,
  investment: Numeric,
  finalFunds: SafeDecimal,
  inputs: ProfitInputs,
) => {
  const { price, isRunning, innerStatus, msg } = inputs;
  const paidIn = new SafeDecimal(investment).minus(grid.profitReinvest);
  const profitWith = (funds: SafeDecimal) => funds.plus(gridPayoutOf(grid)).minus(paidIn);
  if (!isRunning && msg === notEnoughBalance) return new SafeDecimal(0);
  if (!isRunning) return profitWith(finalFunds);
  const isStarting =
    innerStatus === OrderInnerStatus.lockCurrency || innerStatus === OrderInnerStatus.prepare;
  // The grid hasn't received its funds yet, which would look like a loss. The total stays as it is in the record: 0 at first.
  if (isStarting) return new SafeDecimal(grid.totalProfit);
  const openProfit = valueAtPrice(grid.position, new SafeDecimal(price).minus(grid.position_open_price));
  return profitWith(openProfit.plus(grid.margin_balance));
};

/** Funds of a closed grid: the balance that was released, and the proceeds of its position. */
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

/** Total profit of a grid whose investment is a bonus from the exchange. The user can only add margin to it. */
const totalOfBonusGrid = (grid: FuturesGridOrder, investment: SafeDecimal, inputs: ProfitInputs): number => {
  // The bonus isn't released when the grid closes, but it is part of this earlier balance.
  const finalFunds = new SafeDecimal(grid.quote_amount_before_sell);
  const total = totalOfGrid(grid, investment, finalFunds, inputs).toNumber();
  if (inputs.isRunning) return total;
  // The exchange covers the loss of its bonus, so the user can only lose the added margin.
  const maxLoss = grid.extra_margin;
  return Math.max(0 - maxLoss, total);
};

/** Adds the profits of a single grid to its record. */
export const _calcGridV4FuturesProfit = (grid: FuturesGridOrder, inputs: ProfitInputs): FuturesGridOrder => {
  const investment = new SafeDecimal(grid.quote_investment).plus(grid.extra_margin);
  if (grid.investment_from === GridFuturesInvestmentFrom.FUTURE_GRID_BONUS)
    return withProfits(grid, inputs.price, totalOfBonusGrid(grid, investment, inputs));
  const finalFunds = releasedFundsOf(grid).plus(lockedProceedsOf(grid));
  return withProfits(grid, inputs.price, totalOfGrid(grid, investment, finalFunds, inputs).toNumber());
};
