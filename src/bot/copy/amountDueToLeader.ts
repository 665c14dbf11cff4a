import { botData } from '@/bot/card/botState';
import { coinsProfitOf } from '@/bot/profit/conditionalProfit';
import { leaderShareFractionOf } from '@/bot/profit/leaderShare';
import { splitLockedProfit } from '@/bot/profit/lockedProfit';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { SmartTradeType } from '@/bot/terms';
import { toNumberOrNaN } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// A user can copy the bot of another user, the leader, who gets a share of the copy's profit in return: when the copy ends, and
// each time that profit is withdrawn or reinvested. The functions up to `leaderProfitShare` calculate what the leader gets next,
// the others what the user has kept of earlier profit. `leaderShareTexts` explains the share to the user.
//
// Exception: coins of a locked grid (`locked_order`) can't be withdrawn before a set date. Profit that the user withdraws from it
// is shared with a charity and the exchange, and not with the leader: see `splitLockedProfit`.

/** Total profit of which the leader gets a share, whether it was shared already or not. Undefined if the bot has none. */
export const profitToShareOf = (bot: ExchangeOrder): number | undefined => {
  const trade = bot.exchangeSmartTradeOrder;
  // A bot that only buys has no total profit, but its coins can have gained in value since the purchase.
  if (trade?.smartType === SmartTradeType.smart_trade_buy_only) return coinsProfitOf(trade);
  const totals = totalsOf(bot);
  return totals && bot.exchangeGridV4FuturesOrder?.locked_order
    ? totals.profit - totals.withdrawnProfit
    : totals?.profit;
};

/** Profit that was withdrawn or reinvested. The leader received a share of it at that time. */
const earlierSharedProfitOf = (bot: ExchangeOrder): number => {
  const { withdrawnProfit = 0, reinvestedProfit = 0 } = totalsOf(bot) ?? {};
  return withdrawnProfit + Math.max(0, reinvestedProfit);
};

/** Amount that the leader has received. If the record omits it, it is calculated from the settled profit. */
export const paidToLeader = (bot: ExchangeOrder): number => {
  const paidAmount = toNumberOrNaN(botData(bot).given_share_profit);
  if (!Number.isNaN(paidAmount)) return paidAmount;
  return bot.exchangeGridV4FuturesOrder?.locked_order
    ? 0
    : earlierSharedProfitOf(bot) * leaderShareFractionOf(bot);
};

/**
 * Amount that the leader receives if a copy closes now: 0 for a loss, undefined while the profit is unknown. `closingFee` is in
 * the coin of the profit.
 */
export const amountDueToLeader = (bot: ExchangeOrder, closingFee = 0): number | undefined => {
  const leaderShare = leaderShareFractionOf(bot);
  if (leaderShare <= 0) return 0;
  const profitToShare = profitToShareOf(bot);
  return profitToShare === undefined || Number.isNaN(profitToShare + leaderShare)
    ? undefined
    : Math.max(0, (profitToShare - closingFee) * leaderShare - paidToLeader(bot));
};

/**
 * The leader's share if `profit` is withdrawn or reinvested now. Never more than the amount that is due to the leader. 0 for bots
 * that share no profit and for locked grids, `NaN` while unknown.
 */
export const leaderProfitShare = (bot: ExchangeOrder, profit: Numeric): SafeDecimal => {
  const leaderShare = bot.exchangeGridV4FuturesOrder?.locked_order ? 0 : leaderShareFractionOf(bot);
  return SafeDecimal.min(
    new SafeDecimal(profit).times(leaderShare),
    leaderShare ? (amountDueToLeader(bot) ?? Number.NaN) : 0,
  );
};

/** Tolerance for rounding errors. */
const tolerance = 1e-6;

/**
 * The leader's share of profit that was withdrawn or reinvested earlier. Lower than the agreed share if losses had reduced the
 * copy's total profit. `NaN` if it can't be determined.
 */
const leaderShareOfWithdrawal = (bot: ExchangeOrder, profit: Numeric): SafeDecimal => {
  // Losses aren't shared. A reinvestment after a loss is negative.
  if (!isFollow(bot) || Number(profit) <= 0) return new SafeDecimal(0);
  const leaderShare = leaderShareFractionOf(bot);
  const paidAmount = paidToLeader(bot);
  const earlierSharedProfit = earlierSharedProfitOf(bot);
  const hasPaidFullShare = paidAmount > earlierSharedProfit * leaderShare - tolerance;
  if (hasPaidFullShare) return new SafeDecimal(profit).times(leaderShare);
  // Otherwise, only the sum of all payments is known, and not how much was paid for a part of the profit.
  const isWholeProfit = Number(profit) > earlierSharedProfit - tolerance;
  const isPaymentKnown = isWholeProfit || paidAmount === 0;
  return new SafeDecimal(isPaymentKnown ? paidAmount : Number.NaN);
};

/**
 * The user's part of earlier profit, after the share of the leader, or of the charity and the exchange for locked grids. `NaN` if
 * it can't be determined.
 */
export const receivedProfit = (bot: ExchangeOrder, profit: Numeric): SafeDecimal =>
  bot.exchangeGridV4FuturesOrder?.locked_order
    ? splitLockedProfit(profit).user
    : new SafeDecimal(profit).minus(leaderShareOfWithdrawal(bot, profit));
