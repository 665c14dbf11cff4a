import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { botData } from '@/bot/card/botState';
import { amountFigure, profitFigure, unknownText } from '@/bot/card/figureTexts';
import { coinsProfitOf } from '@/bot/profit/conditionalProfit';
import { leaderShareFractionOf } from '@/bot/profit/leaderShare';
import { splitLockedProfit } from '@/bot/profit/lockedProfit';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { SmartTradeType } from '@/bot/terms';
import { isolatedName } from '@/community/people/isolatedName';
import { toNumberOrNaN, toOptionalText } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// A user can copy the bot of another user, the leader, who gets a share of the copy's profit in return: when the copy ends, and
// each time that profit is withdrawn or reinvested. These functions calculate this share.
//
// Exception: coins of a locked grid (`locked_order`) can't be withdrawn before a set date. Profit that the user withdraws from it
// is shared with a charity and the exchange, and not with the leader: see `splitLockedProfit`.

/** Total profit of which the leader gets a share, whether it was shared already or not. Undefined if the bot has none. */
const profitToShareOf = (bot: ExchangeOrder): number | undefined => {
  const trade = bot.exchangeSmartTradeOrder;
  // A purchase has no total profit, although its coins can have one.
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

/** Formats a leader's share, such as "0.1862 USDT". */
export const shareAmountText = (bot: ExchangeOrder, amount: number | undefined): string => {
  if (amount === undefined || Number.isNaN(amount)) return unknownText;
  const { value, unit } = amountFigure('', amount, totalsOf(bot)?.coin ?? bot.quote);
  return `${value} ${unit}`;
};

/** Explains the leader's share to the user of a copy: what is due, or what the total profit of an ended copy lacks. */
export const leaderShareText = (bot: ExchangeOrder): string | undefined => {
  const leaderShare = leaderShareFractionOf(bot);
  if (!(leaderShare > 0)) return undefined;
  const amount = bot.isRunning ? amountDueToLeader(bot) : toNumberOrNaN(botData(bot).given_share_profit);
  // An ended copy with a loss has paid nothing.
  if (!bot.isRunning && !amount) return undefined;
  const values = {
    name: isolatedName(toOptionalText(botData(bot).kol_nickname) ?? '') || $st('bot_card_leader'),
    amount: shareAmountText(bot, amount),
  };
  if (bot.isRunning) return $st('copy_owed', { ...values, percent: $num(leaderShare, { style: 'percent' }) });
  // Orders that only buy or only sell show no total profit to which the text could refer.
  return totalsOf(bot) ? $st('copy_paid', values) : `${$st('copy_leaders_share')}: ${values.amount}`;
};

/** What the user keeps of a copy's total profit at its end, with a title. Undefined if the leader gets no share. */
export const profitAfterShare = (bot: ExchangeOrder, totalProfit: number | undefined) => {
  const leaderShare = leaderShareFractionOf(bot);
  if (!(leaderShare > 0)) return undefined;
  const title = $st('grid_share_ratio_estimated_profit', {
    percent: $num(leaderShare, { style: 'percent' }),
  });
  if (totalProfit === undefined) return { title, profit: undefined };
  // The leader keeps what was paid for earlier profit, even if the total profit has fallen since.
  const leaderAmount = Math.max(paidToLeader(bot), totalProfit * leaderShare);
  return { title, profit: totalProfit - leaderAmount };
};

/** Profit of a copy after the leader's share and `closingFee`, which is in the coin of the profit. Empty if the leader gets no share. */
export const profitAfterShareRow = (bot: ExchangeOrder, closingFee: number): Figure[] => {
  const profitToShare = profitToShareOf(bot);
  const row = profitAfterShare(bot, profitToShare === undefined ? undefined : profitToShare - closingFee);
  return row ? [profitFigure(row.title, row.profit, totalsOf(bot)?.coin ?? bot.quote)] : [];
};
