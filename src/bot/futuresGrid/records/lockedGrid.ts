import { isPositive } from '@/bot/isPositive';
import { userProfitOf } from '@/bot/profit/leaderShare';
import { userPayoutOf } from '@/bot/profit/settledProfit';
import { dollarCoin } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { latestPrice } from '@/market/ticker/latestPrice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';

interface Prices {
  /** Price of the traded pair. */
  curPrice?: Numeric;
  /** Dollar price of its quote coin. */
  quoteCurPrice?: Numeric;
}

/**
 * Investment and total profit, in dollars, of a grid in which the user locks coins for a term. Half of the withdrawn profit goes
 * to charity and the exchange, and isn't included. The profit is undefined while a price is unknown.
 */
const lockedTotals = (grid: FuturesGridOrder, isRunning: boolean, prices: Prices) => {
  const { curPrice, quoteCurPrice } = prices;
  // Every locked grid has a cost, so 0 means unknown, like `NaN`.
  const cost = new SafeDecimal(grid.usdt_investment || Number.NaN);
  const payout = userPayoutOf(grid);
  const currentValueOf = () => {
    // At the end, `unlock_quote_amount` is paid out in the quote coin, and `unlock_usdt_amount` in dollars.
    if (!isRunning)
      return new SafeDecimal(grid.closed_quote_price)
        .times(payout.plus(grid.unlock_quote_amount))
        .plus(grid.unlock_usdt_amount);
    if (!isPositive(curPrice) || !isPositive(quoteCurPrice)) return undefined;
    const unrealizedProfit = valueAtPrice(
      grid.position,
      new SafeDecimal(curPrice).minus(grid.position_open_price),
    );
    return unrealizedProfit.plus(grid.margin_balance).plus(payout).times(quoteCurPrice);
  };
  return { totalCost: cost, totalProfit: currentValueOf()?.minus(cost) };
};

/**
 * Profit of a locked grid in dollars, and in percent of what the locked coins were worth at the start. The user locks them until
 * `lock_end_time`. `NaN` while a price or the investment is unknown.
 */
export const lockedProfitOf = (bot: ExchangeOrder, grid: FuturesGridOrder) => {
  const { quote, isRunning } = bot;
  const { totalCost, totalProfit } = lockedTotals(grid, isRunning, {
    curPrice: grid.latestPrice,
    quoteCurPrice: quote === dollarCoin ? 1 : latestPrice({ base: quote, quote: dollarCoin }),
  });
  // A leader's share is paid when the grid closes, and recorded in the coin of the grid. `userProfitOf` subtracts it, so the profit
  // is converted into that coin and back. While the grid runs, nothing is subtracted, so the price makes no difference.
  const dollarsPerCoin = isRunning ? 1 : Number(grid.closed_quote_price) || 1;
  const profit = userProfitOf(bot, Number(totalProfit ?? Number.NaN) / dollarsPerCoin) * dollarsPerCoin;
  return { profit, percent: (profit / totalCost.toNumber()) * 100, coin: dollarCoin };
};
