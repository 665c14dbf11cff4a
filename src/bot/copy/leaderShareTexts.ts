import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { botData } from '@/bot/card/botState';
import { amountFigure, profitFigure, unknownText } from '@/bot/card/figureTexts';
import { leaderShareFractionOf } from '@/bot/profit/leaderShare';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isolatedName } from '@/community/people/isolatedName';
import { toNumberOrNaN, toOptionalText } from '@/network/answer/fields';
import { dueToLeaderAtClosing, paidToLeader, profitToShareOf } from './amountDueToLeader';

// Texts and figures about the share of a copy's profit that its leader gets: the user whose bot was copied.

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
  const amount = bot.isRunning ? dueToLeaderAtClosing(bot) : toNumberOrNaN(botData(bot).given_share_profit);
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

/**
 * Profit of a copy after the leader's share and `closingFee`, which is in the coin of the profit. Empty if the leader gets no
 * share.
 */
export const profitAfterShareRow = (bot: ExchangeOrder, closingFee: number): Figure[] => {
  const profitToShare = profitToShareOf(bot);
  const row = profitAfterShare(bot, profitToShare === undefined ? undefined : profitToShare - closingFee);
  return row ? [profitFigure(row.title, row.profit, totalsOf(bot)?.coin ?? bot.quote)] : [];
};
