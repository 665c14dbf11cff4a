import { isPositive } from '@/bot/isPositive';
import { userProfitOf } from '@/bot/profit/leaderShare';
import { userPayoutOf } from '@/bot/profit/settledProfit';
import { dollarCoin } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { latestPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';

// In a locked grid, the user locks coins until `lock_end_time`. Only its profit can be withdrawn before, and `userPayoutOf` returns
// the half of it that the user gets: the other half goes to charity and the exchange. When the grid closes, it pays out the rest.
// All figures of the pair are in its quote coin, such as BTC, but the app shows investment and total profit in dollars.

/**
 * What the user has received from a closed grid, in dollars. At its end, the grid pays out `unlock_quote_amount` in the quote coin,
 * and `unlock_usdt_amount` in dollars. `closed_quote_price` is what one quote coin was worth then.
 */
const closedValueOf = (grid: FuturesGridOrder): SafeDecimal =>
  new SafeDecimal(grid.closed_quote_price)
    .times(userPayoutOf(grid).plus(grid.unlock_quote_amount))
    .plus(grid.unlock_usdt_amount);

/** Current value of a running grid in dollars, with the profit that the user has withdrawn. `NaN` while a price is unknown. */
const runningValueOf = (grid: FuturesGridOrder, quote: string): SafeDecimal => {
  const dollarsPerCoin = quote === dollarCoin ? 1 : latestPrice({ base: quote, quote: dollarCoin });
  if (!isPositive(grid.latestPrice) || !isPositive(dollarsPerCoin)) return new SafeDecimal(Number.NaN);
  const priceChange = new SafeDecimal(grid.latestPrice).minus(grid.position_open_price);
  const unrealizedProfit = valueAtPrice(grid.position, priceChange);
  return unrealizedProfit.plus(grid.margin_balance).plus(userPayoutOf(grid)).times(dollarsPerCoin);
};

/** Subtracts the leader's share from a profit in dollars. The share is paid when the grid closes, in its quote coin. */
const withoutLeaderShare = (bot: ExchangeOrder, grid: FuturesGridOrder, profit: number): number => {
  if (bot.isRunning) return profit;
  // 0 if the server omits it. The share then counts as dollars.
  const dollarsPerCoin = grid.closed_quote_price || 1;
  return userProfitOf(bot, profit / dollarsPerCoin) * dollarsPerCoin;
};

/**
 * Profit of a locked grid in dollars, and in percent of what the locked coins were worth at the start. `NaN` while a price or the
 * investment is unknown.
 */
export const lockedProfitOf = (bot: ExchangeOrder, grid: FuturesGridOrder) => {
  // Every locked grid has an investment, so 0 means unknown, like `NaN`.
  const investment = grid.usdt_investment || Number.NaN;
  const value = bot.isRunning ? runningValueOf(grid, bot.quote) : closedValueOf(grid);
  const profit = withoutLeaderShare(bot, grid, value.minus(investment).toNumber());
  return { profit, percent: (profit / investment) * 100, coin: dollarCoin };
};
