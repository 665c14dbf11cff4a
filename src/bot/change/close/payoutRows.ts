import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure, profitFigure, textFigure, unknownText } from '@/bot/card/figureTexts';
import { amountDueToLeader } from '@/bot/copy/amountDueToLeader';
import { profitAfterShareRow } from '@/bot/copy/leaderShareTexts';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { closingOf } from './closings';
import { type ExpectedPayout, feeInProfitCoin } from './expectedPayout';
import type { PayoutAmount, Rates } from './fundsCalculation';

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

/**
 * The leader's share, for copies whose payout the app can't calculate (`sums` is empty), such as those that hold several coins. For
 * all others, the payout is shown after this share.
 */
const leaderRow = (bot: ExchangeOrder, fee: number): Figure[] => {
  const amountDue = amountDueToLeader(bot, fee);
  return amountDue === 0 ? [] : [amountFigure($st('copy_leaders_share'), amountDue ?? Number.NaN, bot.quote)];
};

/** The closing fee, or the interest of a bot that runs until the end of its term. */
const feeRows = (bot: ExchangeOrder, fee: number): Figure[] => {
  // Bots with a term have no closing fee. Their `fee` is negative: the interest that they earn until the end of the term.
  if (closingOf(bot.orderType).runsUntilTermEnd)
    return [profitFigure($st('bot_close_interest'), -fee, bot.quote)];
  return fee > 0 ? [profitFigure($st('copy_bot_close_order_fee'), -fee, bot.quote)] : [];
};

/** Fees, the leader's share, and the payout. `side`: only this grid of a hedge closes. */
export const payoutRows = (
  bot: ExchangeOrder,
  { sums, fee }: ExpectedPayout,
  rates: Rates,
  side?: HedgeSide,
): Figure[] => [
  ...feeRows(bot, fee),
  // The leader's share is due when the whole hedge closes.
  ...(side ? [] : profitAfterShareRow(bot, feeInProfitCoin(bot, fee, rates))),
  ...(sums.length
    ? [{ ...textFigure(titleOfResult(bot), sumsText(sums)), about: 'returned' as const }]
    : leaderRow(bot, fee)),
];
