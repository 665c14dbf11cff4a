import { OrderInnerStatus } from '@/base/trade/orderTypes';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import type { HedgeGridOrder, HedgeSideRecord } from '@/bot/read/hedgeGridRecord';
import { GridFuturesInvestmentFrom } from '@/bot/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';
import { percentOf, profitPercents } from './figures';
import { splitLockedProfit } from './lockedProfit';

/** State and price for which the profit is calculated. */
interface ProfitInputs {
  innerStatus?: string;
  price: number;
  isRunning: boolean;
  /** Reason for closing. */
  msg?: string;
}

/** The bot closed before trading, as its investment could not be reserved. */
const notEnoughBalance = 'not_enough_balance_when_lock';

type GridFunds = Pick<
  FuturesGridOrder,
  | 'margin_balance'
  | 'position'
  | 'position_open_price'
  | 'totalProfit'
  | 'unlock_quote_amount'
  | 'quote_amount_sell'
  | 'profitWithdrawn'
  | 'profit_reduce'
  | 'profitReinvest'
>;
type SettledFunds = Pick<GridFunds, 'profitWithdrawn' | 'profit_reduce' | 'profitReinvest'>;

// All profits of futures grids count since the start, before a leader's share. They include profit that the grid has paid out,
// and profit that became part of its investment. Only `profitSinceReinvesting` counts from the last reinvestment.

/** Amount paid out by a grid: withdrawn profit, and results of reduced positions. */
export const gridPayoutOf = ({ profitWithdrawn, profit_reduce }: Omit<SettledFunds, 'profitReinvest'>) =>
  SafeDecimal.sum(profitWithdrawn, profit_reduce);

/** Profit that was paid out or reinvested. The rest of the total profit is still open. */
export const settledProfitOf = (grid: SettledFunds) => gridPayoutOf(grid).plus(grid.profitReinvest);

/**
 * Like `paidOutOf`, but only what the user received. In a locked grid, the user locks coins for a term, and half of the profit
 * goes to charity and to the exchange.
 */
export const userPayoutOf = (
  grid: Pick<GridFunds, 'profitWithdrawn' | 'profit_reduce'> & { locked_order?: boolean },
) =>
  grid.locked_order
    ? splitLockedProfit(grid.profitWithdrawn).user.plus(grid.profit_reduce)
    : gridPayoutOf(grid);

/** Profit that is still in the grid and can be reinvested. */
export const reinvestableProfitOf = (grid: SettledFunds & Pick<GridFunds, 'totalProfit'>) =>
  new SafeDecimal(grid.totalProfit).minus(settledProfitOf(grid));

/**
 * The profit to which the server compares stops by profit: without closed parts of the position, and from 0 again after a
 * reinvestment. The record doesn't say when profit was withdrawn, so withdrawals only count for grids that haven't reinvested.
 */
export const profitSinceReinvesting = (
  grid: SettledFunds & Pick<FuturesGridOrder, 'totalProfit' | 'totalCost'>,
) => {
  const totalProfit = grid.profitReinvest
    ? reinvestableProfitOf(grid).toNumber()
    : new SafeDecimal(grid.totalProfit).minus(grid.profit_reduce).toNumber();
  return { totalProfit, totalProfitPercent: percentOf(totalProfit, grid.totalCost) };
};

/** Total profit: at the current price while running, or from the released funds after closing. */
const totalOf = (grid: GridFunds, investment: Numeric, released: SafeDecimal, inputs: ProfitInputs) => {
  const { price, isRunning, innerStatus, msg } = inputs;
  // The investment includes reinvested profit, and payouts count as profit, too.
  const invested = new SafeDecimal(investment).minus(settledProfitOf(grid));
  if (!isRunning) return msg === notEnoughBalance ? new SafeDecimal(0) : released.minus(invested);
  const isTrading = innerStatus !== OrderInnerStatus.lockCurrency && innerStatus !== OrderInnerStatus.prepare;
  if (!isTrading) return new SafeDecimal(grid.totalProfit);
  const openProfit = valueAtPrice(grid.position, new SafeDecimal(price).minus(grid.position_open_price));
  return openProfit.plus(grid.margin_balance).minus(invested);
};

/** Funds that a grid has released when it closed, except for those of locked grids that were paid out in dollars. */
const releasedFundsOf = (grid: GridFunds) =>
  new SafeDecimal(grid.unlock_quote_amount).plus(grid.quote_amount_sell);

/**
 * `gridProfit` is that of all trades, and `unRealizedProfit` that of the open position. The total also contains the results of
 * closed parts of the position.
 */
interface Profits {
  totalProfit: number;
  gridProfit: number;
  unRealizedProfit: number;
}

/** Percentages of the investment, also under the names that pages of futures grids use. */
const percentagesOf = (profits: Profits, cost: number) => {
  const percents = profitPercents(profits, cost);
  return {
    ...percents,
    total_profit_percentage: percents.totalProfitPercent,
    grid_profit_percentage: percents.gridProfitPercent,
  };
};

const withProfits = <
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

/** If a locked grid sells its quote coins, their proceeds are only reported in dollars. */
const releasedDollarsOf = ({ locked_order, unlock_usdt_amount, closed_quote_price }: FuturesGridOrder) =>
  locked_order && unlock_usdt_amount
    ? new SafeDecimal(unlock_usdt_amount).div(closed_quote_price || Number.NaN)
    : new SafeDecimal(0);

/** Adds the profits of a single grid to its record. */
export const _calcGridV4FuturesProfit = (grid: FuturesGridOrder, inputs: ProfitInputs): FuturesGridOrder => {
  const invested = new SafeDecimal(grid.quote_investment).plus(grid.extra_margin);
  const isPaidByBonus = grid.investment_from === GridFuturesInvestmentFrom.FUTURE_GRID_BONUS;
  // A bonus counts as investment, but isn't released. The balance before the grid sold its position includes it.
  const released = isPaidByBonus
    ? new SafeDecimal(grid.quote_amount_before_sell)
    : releasedFundsOf(grid).plus(releasedDollarsOf(grid));
  const total = totalOf(grid, invested, released, inputs).toNumber();
  // At the end, the exchange covers the loss of its bonus.
  const userTotal = isPaidByBonus && !inputs.isRunning ? Math.max(0 - grid.extra_margin, total) : total;
  return withProfits(grid, inputs.price, userTotal);
};

/**
 * The sides of a hedge share their margin, so one can lose more than its own funds. If a server reports that nothing was
 * released, it may have omitted a larger loss, so the result is unknown.
 */
const releasedFundsOfSide = (side: HedgeSideRecord, canLoseMore: boolean) => {
  const released = releasedFundsOf(side);
  return canLoseMore && released.isZero() ? new SafeDecimal(Number.NaN) : released;
};

/** Adds the profits of one side of a hedge to its record. `canLoseMore`: see `releasedFundsOfSide`. */
export const _calcGridV4FuturesHedgeGridTrendProfit = (
  side: HedgeSideRecord,
  inputs: ProfitInputs,
  canLoseMore = false,
): HedgeSideRecord => {
  const released = releasedFundsOfSide(side, canLoseMore);
  const total = totalOf(side, side.quote_investment, released, inputs).toNumber();
  return withProfits(side, inputs.price, total);
};

/** Remaining funds of a closed side. Negative if it has lost funds of the other side. */
export const remainingFundsOfSide = (side: HedgeSideRecord): number =>
  new SafeDecimal(side.quote_investment).plus(side.totalProfit).minus(gridPayoutOf(side)).toNumber();

/** Funds that were paid out for closed sides while the other side is running. */
export const payoutOfClosedSides = (sides: readonly HedgeSideRecord[]): number =>
  exactSum(
    sides
      .filter(({ isRunning }) => !isRunning)
      .map((side) => remainingFundsOfSide(side))
      .filter((funds) => funds > 0),
  );

const exactSum = (values: number[]) =>
  values.reduce((sum, value) => sum.plus(value), new SafeDecimal(0)).toNumber();

/** Profit of both sides, and their total. */
export const _calcGridV4FuturesHedgeGridProfit = (hedge: HedgeGridOrder, price: number): HedgeGridOrder => {
  // A single side without extra margin can only lose its own funds.
  const canLoseMore = hedge.extra_margin !== 0 || (hedge.long !== undefined && hedge.short !== undefined);
  const profitOf = (side?: HedgeSideRecord) => {
    if (!side) return undefined;
    const { innerStatus, isRunning, msg } = side;
    const inputs = { innerStatus, isRunning, msg, price };
    const result = _calcGridV4FuturesHedgeGridTrendProfit(side, inputs, canLoseMore);
    return { ...result, profit: result.totalProfit, profitRate: result.totalProfitPercent };
  };
  const [long, short] = [profitOf(hedge.long), profitOf(hedge.short)];
  const sides = [long, short].filter((side) => side !== undefined);
  const sum = (name: keyof Profits) => exactSum(sides.map((side) => side[name]));
  const profits = {
    totalProfit: sum('totalProfit'),
    gridProfit: sum('gridProfit'),
    unRealizedProfit: sum('unRealizedProfit'),
  };
  // If the total profit is 0, all percentages are 0.
  const cost = profits.totalProfit === 0 ? 0 : hedge.totalCost;
  return { ...hedge, long, short, ...profits, ...percentagesOf(profits, cost) };
};
