import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure, profitFigure, textFigure, unknownText } from '@/bot/card/figureTexts';
import { dueToLeaderAtClosing } from '@/bot/copy/amountDueToLeader';
import { profitAfterShareRow } from '@/bot/copy/leaderShareTexts';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { closingOf } from './closings';
import type { ExpectedPayout, PayoutAmount, Rates } from './fundsCalculation';
import { feeInProfitCoin } from './profitCoin';

export const amountWithCoin = (value: number, coin: string) => {
  const { value: text, unit } = amountFigure('', value, coin);
  return `${text} ${unit}`;
};
/** "--" if one of the amounts is unknown. */
export const sumsText = (sums: readonly PayoutAmount[]) =>
  sums.some(({ amount }) => Number.isNaN(amount))
    ? unknownText
    : sums.map(({ coin, amount }) => amountWithCoin(amount, coin)).join(' + ');

const titleOfResult = (bot: ExchangeOrder) =>
  $st(isPaidByBonus(bot) ? 'bot_close_after_bonus' : 'word_you_get_about');

/** The amount that the leader of a copy gets. Empty if there is none. */
const leaderRow = (bot: ExchangeOrder, fee: number): Figure[] => {
  const amountDue = dueToLeaderAtClosing(bot, fee);
  if (amountDue === 0) return [];
  const coin = totalsOf(bot)?.coin ?? bot.quote;
  return [amountFigure($st('copy_leaders_share'), amountDue ?? Number.NaN, coin)];
};

/**
 * The closing fee, shown as a loss. Bots that run until the end of a term have none, but earn interest until then. It counts as a
 * negative `fee`, and is shown as a gain.
 */
const feeOrInterestRow = (bot: ExchangeOrder, fee: number): Figure[] => {
  const profitChange = -fee;
  if (closingOf(bot.orderType).runsUntilTermEnd)
    return [profitFigure($st('bot_close_interest'), profitChange, bot.quote)];
  return fee > 0 ? [profitFigure($st('copy_bot_close_order_fee'), profitChange, bot.quote)] : [];
};

/**
 * The closing fee or remaining interest, for copies the profit after the leader's share, and the payout. `side`: only this grid of a
 * hedge closes.
 */
export const payoutRows = (
  bot: ExchangeOrder,
  { sums, fee }: ExpectedPayout,
  rates: Rates,
  side?: HedgeSide,
): Figure[] => [
  ...feeOrInterestRow(bot, fee),
  // Only for copies. The leader's share is due when the whole hedge closes.
  ...(side ? [] : profitAfterShareRow(bot, feeInProfitCoin(bot, fee, rates))),
  // The payout is what is left after deducting the leader's share. If the app can't calculate it, it shows that share instead.
  ...(sums.length
    ? [{ ...textFigure(titleOfResult(bot), sumsText(sums)), about: 'returned' as const }]
    : leaderRow(bot, fee)),
];
