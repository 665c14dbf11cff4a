import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { paidToLeader } from '@/bot/copy/amountDueToLeader';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPaidByBonus, isPropTraded } from '@/bot/futuresGrid/orderMode';
import { payoutOfClosedSides } from '@/bot/profit/hedgeGridProfit';
import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';

/** Types that pay out several coins or parts. */
const mixedPayouts: ReadonlySet<ExchangeOrder['orderType']> = new Set([
  'cm_fsa',
  'order_group',
  'trailingStop',
  'smartTrade',
  'bitfinex_certificate',
]);

/**
 * Bonuses and trial funds are returned, prop trading pays nothing out, and a locked grid gives away a part of its profit. A
 * strategy of the user's own lead bot leaves its money in that bot.
 */
const hasOtherPayout = (bot: ExchangeOrder) =>
  isPaidByBonus(bot) ||
  isPropTraded(bot) ||
  bot.exchangeGridV3Order?.isTrialFund === true ||
  bot.copy_bot_order_id !== undefined ||
  bot.exchangeGridV4FuturesOrder?.locked_order === true ||
  mixedPayouts.has(bot.orderType);

/** USDT for which the closing of a grid has sold its quote coins. Undefined for bots that don't report it. */
const sellingPriceOf = (bot: ExchangeOrder): number | undefined =>
  gridSinceV4(bot)?.quote_sell_price || bot.exchangeGridV4FuturesOrder?.closed_quote_price || undefined;

/**
 * Payout of a closed bot, calculated from its records before and after closing. Undefined if it was paid in several coins or if a
 * value is missing, as an estimate must not look like a result. `arbitrageMargin`: margin that was added to an arbitrage later,
 * which its records lack. Other bots don't need it.
 */
export const finalPayout = (
  closedBot: ExchangeOrder,
  runningBot: ExchangeOrder,
  closeMode: BotOrderCloseModel = BotOrderCloseModel.TO_QUOTE,
  arbitrageMargin?: number,
): { amount: number; coin: string } | undefined => {
  const closed = totalsOf(closedBot, arbitrageMargin);
  const running = totalsOf(runningBot);
  if (!closed || !running || hasOtherPayout(closedBot)) return undefined;
  const isInDollars = closeMode === BotOrderCloseModel.TO_USDT && closedBot.quote !== 'USDT';
  const price = isInDollars ? sellingPriceOf(closedBot) : 1;
  if (closeMode === BotOrderCloseModel.NOT_SELL || price === undefined) return undefined;
  // Some older grids count their profit in the base coin.
  if (closed.coin !== closedBot.quote) return undefined;
  // The payout is what was left in the bot. What had left it before is in the record of the running bot, as that of the closed one also
  // counts the payout itself.
  const { withdrawnProfit, reducedProfit, reinvestedProfit, returned } = running;
  // `closed.profit` lacks all that the leader of a copy got. But earlier payments to the leader were part of the withdrawn or reinvested
  // profit, which is subtracted, too. Without this addition, they would be subtracted twice.
  const profit = closed.profit + paidToLeader(runningBot);
  const payoutInQuoteCoin = remainingValueOf({
    ...closed,
    profit,
    withdrawnProfit,
    reducedProfit,
    reinvestedProfit,
    returned,
  });
  const payout = payoutInQuoteCoin * price;
  if (Number.isNaN(payout)) return undefined;
  return { amount: Math.max(0, payout), coin: isInDollars ? 'USDT' : closedBot.quote };
};

/** Payout of one grid of a hedge that continues. Undefined while that grid is running. */
export const finalSidePayout = (bot: ExchangeOrder, side: HedgeSide): number | undefined => {
  const grid = bot.exchangeGridV4FuturesHedgeGridOrder?.[side];
  return grid && !grid.isRunning ? payoutOfClosedSides([grid]) : undefined;
};
