import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { isDollar } from '@/network/edition/dollarCoins';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

const closingPrices = {
  [BotOrderCloseModel.TO_QUOTE]: 'closed_quote_price',
  [BotOrderCloseModel.TO_USDT]: 'quote_sell_price',
  [BotOrderCloseModel.NOT_SELL]: 'closed_quote_price',
} as const;

const gridOf = (bot: ExchangeOrder) => bot.exchangeGridV5Order ?? bot.exchangeGridV4Order;

/** Whether a bot is a spot grid that counts in another coin than dollars, and had begun when that coin had a price. */
export const isWorthDollars = (bot: ExchangeOrder): boolean => {
  const grid = gridOf(bot);
  if (!grid || isDollar(bot.quote) || grid.isConditionAndNotTriggered) return false;
  return isPositive(grid.openQuotePrice);
};

/** What it has brought in dollars; nothing while a price is missing. `quotePrice`: what its coin costs now. */
export const gainInDollars = (bot: ExchangeOrder, quotePrice: Numeric | undefined) => {
  const grid = gridOf(bot);
  if (!grid) return undefined;
  const price = bot.isRunning ? quotePrice : grid[closingPrices[grid.close_sell_model]];
  if (!isPositive(price) || !grid.latestPrice) return undefined;
  const invested = new SafeDecimal(grid.totalCost).times(grid.openQuotePrice);
  const profit = new SafeDecimal(grid.totalCost).plus(grid.totalProfit).times(price).minus(invested);
  return {
    profit: profit.toNumber(),
    percent: invested.isZero() ? undefined : profit.div(invested).times(100).toNumber(),
  };
};
