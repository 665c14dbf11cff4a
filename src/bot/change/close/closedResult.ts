import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { paidToLeader } from '@/bot/copy/amountDueToLeader';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPaidByBonus, isPropTraded } from '@/bot/futuresGrid/orderMode';
import { payoutOfClosedSides } from '@/bot/profit/futuresGridProfit';
import { sharesProfit } from '@/bot/profit/leaderShare';
import { openValueOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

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

/**
 * Payout of a closed bot in its quote coin, calculated from its records before and after closing. Undefined if it was paid in
 * other coins or if a value is missing, as an estimate must not look like a result. `addedMargin` is only required for arbitrage
 * bots, whose records lack the margin that was added later.
 */
export const closedResult = (
  closedBot: ExchangeOrder,
  runningBot: ExchangeOrder,
  closeMode: BotOrderCloseModel = BotOrderCloseModel.TO_QUOTE,
  addedMargin?: number,
): number | undefined => {
  const [closed, running] = [totalsOf(closedBot, addedMargin), totalsOf(runningBot)];
  if (!closed || !running || closeMode !== BotOrderCloseModel.TO_QUOTE || hasOtherPayout(closedBot))
    return undefined;
  if (closed.coin !== closedBot.quote) return undefined;
  const { invested, addedMargin: margin, profit } = closed;
  // Earlier payouts are those of the running bot, as the record of the closed one also includes what the closing paid out.
  const result = openValueOf({ ...running, invested, addedMargin: margin, profit });
  // `profit` lacks the leader's whole share, also the part that was deducted from earlier payouts.
  const payout = result + (sharesProfit(runningBot) ? paidToLeader(runningBot) : 0);
  return Number.isNaN(payout) ? undefined : Math.max(0, payout);
};

/** Payout of one grid of a hedge that continues. Undefined while that grid is running. */
export const closedSideResult = (bot: ExchangeOrder, side: HedgeSide): number | undefined => {
  const grid = bot.exchangeGridV4FuturesHedgeGridOrder?.[side];
  return grid && !grid.isRunning ? payoutOfClosedSides([grid]) : undefined;
};
