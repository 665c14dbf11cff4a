import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';

/**
 * Money in a running bot without its profit; `undefined` after its end. The profit chart is cached under this value, so it is loaded
 * again when the user adds or withdraws money, and when the bot ends. The value must not depend on current prices, as each new price
 * would load the chart again.
 */
export const chartFundsOf = (bot: ExchangeOrder): number | undefined => {
  if (!bot.isRunning) return undefined;
  // Only used for arbitrage bots, whose records lack the added margin. Without a number, the result would be `NaN` for them.
  const addedMargin = 0;
  const totals = totalsOf(bot, addedMargin);
  // The withdrawn profit in `totals` can be converted at the current price. The record of a grid has the fixed amount.
  const withdrawnProfit = gridOf(bot)?.profitWithdrawn ?? totals?.withdrawnProfit ?? 0;
  return totals && remainingValueOf({ ...totals, withdrawnProfit, profit: 0 });
};
