import { botData } from '@/bot/card/botState';
import { coinsProfitOf } from '@/bot/profit/conditionalProfit';
import { leaderShareFractionOf } from '@/bot/profit/leaderShare';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SmartTradeType } from '@/bot/terms';
import { toNumberOrNaN } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// A user can copy the bot of another user, the leader, who gets a share of the copy's profit: when the copy closes, and before that
// each time that profit is withdrawn or reinvested. For example, the share is 10%, and the copy has made a profit of 100 USDT, of
// which the user has withdrawn 40. The leader got 4 USDT of these, and gets the other 6 when the copy closes.
//
// Locked grids are an exception. What the user withdraws from them is shared with a charity and the exchange, and not with the
// leader, who gets 10% of the remaining 60 USDT in this example.

export const isLockedGrid = (bot: ExchangeOrder): boolean =>
  Boolean(bot.exchangeGridV4FuturesOrder?.locked_order);

/** Total profit of which the leader gets a share, whether that was paid already or not. Undefined if the bot has none. */
export const profitToShareOf = (bot: ExchangeOrder): number | undefined => {
  const trade = bot.exchangeSmartTradeOrder;
  // A bot that only buys has no total profit, but its coins can have gained in value since the purchase.
  if (trade?.smartType === SmartTradeType.smart_trade_buy_only) return coinsProfitOf(trade);
  const totals = totalsOf(bot);
  if (!totals) return undefined;
  return isLockedGrid(bot) ? totals.profit - totals.withdrawnProfit : totals.profit;
};

/** Profit that was withdrawn or reinvested so far, including the leader's share of it. */
export const usedProfitOf = (bot: ExchangeOrder): number => {
  const { withdrawnProfit = 0, reinvestedProfit = 0 } = totalsOf(bot) ?? {};
  return withdrawnProfit + Math.max(0, reinvestedProfit);
};

/** Amount that the leader has received so far. If the record omits it, it is calculated. */
export const paidToLeader = (bot: ExchangeOrder): number => {
  const paidAmount = toNumberOrNaN(botData(bot).given_share_profit);
  if (!Number.isNaN(paidAmount)) return paidAmount;
  return isLockedGrid(bot) ? 0 : usedProfitOf(bot) * leaderShareFractionOf(bot);
};

/**
 * Amount that the leader receives if a copy closes now: 0 for a loss, undefined while the profit is unknown. `closingFee` is in
 * the coin of the profit.
 */
export const dueToLeaderAtClosing = (bot: ExchangeOrder, closingFee = 0): number | undefined => {
  const leaderShare = leaderShareFractionOf(bot);
  if (leaderShare <= 0) return 0;
  const profitToShare = profitToShareOf(bot);
  if (profitToShare === undefined || Number.isNaN(profitToShare) || Number.isNaN(leaderShare))
    return undefined;
  return Math.max(0, (profitToShare - closingFee) * leaderShare - paidToLeader(bot));
};

/**
 * Amount that the leader receives if `profit` is withdrawn or reinvested now, but never more than at a closing: 5 of 50 USDT with a
 * share of 10%, but only 1 if the total profit is 10. 0 for bots that share no profit, `NaN` while unknown.
 */
export const dueToLeaderAtWithdrawal = (bot: ExchangeOrder, profit: Numeric): SafeDecimal => {
  const leaderShare = isLockedGrid(bot) ? 0 : leaderShareFractionOf(bot);
  const maxAmount = isLockedGrid(bot) ? 0 : (dueToLeaderAtClosing(bot) ?? Number.NaN);
  return SafeDecimal.min(new SafeDecimal(profit).times(leaderShare), maxAmount);
};
