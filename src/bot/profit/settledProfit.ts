import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { percentOf } from './figures';
import { splitLockedProfit } from './lockedProfit';

// Profit of futures grids that was paid out or reinvested, and what is left of it. All amounts are those before a leader's share.

type PaidFunds = Pick<FuturesGridOrder, 'profitWithdrawn' | 'profit_reduce'>;
export type SettledFunds = PaidFunds & Pick<FuturesGridOrder, 'profitReinvest'>;

/** Amount paid out by a grid: withdrawn profit, and results of reduced positions. */
export const gridPayoutOf = ({ profitWithdrawn, profit_reduce }: PaidFunds) =>
  SafeDecimal.sum(profitWithdrawn, profit_reduce);

/** Profit that was paid out or reinvested. The rest of the total profit is still open. */
export const settledProfitOf = (grid: SettledFunds) => gridPayoutOf(grid).plus(grid.profitReinvest);

/**
 * Like `gridPayoutOf`, but only what the user received. In a locked grid, the user locks coins for a term, and half of the profit
 * goes to charity and to the exchange.
 */
export const userPayoutOf = (grid: PaidFunds & { locked_order?: boolean }) =>
  grid.locked_order
    ? splitLockedProfit(grid.profitWithdrawn).user.plus(grid.profit_reduce)
    : gridPayoutOf(grid);

/** Profit that is still in the grid and can be reinvested. */
export const reinvestableProfitOf = (grid: SettledFunds & Pick<FuturesGridOrder, 'totalProfit'>) =>
  new SafeDecimal(grid.totalProfit).minus(settledProfitOf(grid));

/**
 * The profit that the server compares with a take-profit or stop-loss that the user has set as an amount or percentage, not as a
 * price. It counts from 0 again after a reinvestment, and never includes results of reduced positions.
 */
export const profitSinceReinvesting = (
  grid: SettledFunds & Pick<FuturesGridOrder, 'totalProfit' | 'totalCost'>,
) => {
  // Withdrawals before the reinvestment no longer count. The record doesn't show which ones were later, so all are excluded.
  const totalProfit = grid.profitReinvest
    ? reinvestableProfitOf(grid).toNumber()
    : new SafeDecimal(grid.totalProfit).minus(grid.profit_reduce).toNumber();
  return { totalProfit, totalProfitPercent: percentOf(totalProfit, grid.totalCost) };
};
