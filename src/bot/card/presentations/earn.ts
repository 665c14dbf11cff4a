import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure, PresentationOf, Tip } from '@/bot/card/BotPresentation';
import { botData } from '@/bot/card/botState';
import { latestPriceFigure, percentText, textFigure } from '@/bot/card/figureTexts';
import { investedFigure } from '@/bot/card/totalFigures';
import { endReason } from '@/bot/detail/endReason';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { hasNextRound, isCloseRequested } from '@/earn/dual/bot/autoState';
import { detailFiguresOfBot, roundFiguresOfBot } from '@/earn/dual/bot/detailFigures';
import { currentRoundEnd } from '@/earn/dual/bot/roundEnd';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { latestPrice } from '@/market/ticker/latestPrice';
import { defineRecord, flag, numbersOrNaN, optional, time } from '@/network/answer/fields';
import { DateUtils } from '@/network/date/DateUtils';

// Cards of two kinds of bots that earn interest: `lending` bots lend coins for a term, and `dual` bots make one dual investment
// after another. Each dual investment is a round.

const timeText = (date: number) => (date > 0 ? DateUtils.dateFormatter(date, 'MONTH_MINUTE') : undefined);

/** Yearly rate of a lending bot, coloured while it runs. `rate` is a fraction. */
const yearlyRateFigure = ({ isRunning }: ExchangeOrder, rate: number): Figure => {
  const figure = textFigure($st('annualized_APY'), percentText(rate * 100));
  if (!isRunning || Number.isNaN(rate)) return { ...figure, tone: 'plain' };
  return { ...figure, tone: rate >= 0 ? 'rise' : 'fall' };
};

/**
 * Record of a lending bot, which lends the user's coins for a term. With `enable_recur`, it lends them again after the term.
 * Closing the bot sets this to false, while `default_enable_recur` keeps the original setting.
 */
const readLoan = defineRecord({
  ...numbersOrNaN('current_apy', 'issue_profit_count', 'issue_profit_amount', 'init_amount'),
  next_issue_profit_timestamp: time(),
  next_recur_timestamp: time(),
  default_enable_recur: optional(flag()),
  enable_recur: optional(flag()),
});

/**
 * The yearly rate, and whether the money is lent again after the term. For a published bot, these are the terms of its copies: they
 * are renewed even if the owner has closed the original since.
 */
export const termsOfLoan = (bot: ExchangeOrder): Figure[] => {
  const loan = readLoan(botData(bot));
  const originalSetting = bot.isPublished ? loan.default_enable_recur : undefined;
  const isRenewed = originalSetting ?? loan.enable_recur;
  return [
    yearlyRateFigure(bot, loan.current_apy),
    textFigure(
      $st('trading_bot_btd_cg_reinvest_status'),
      isRenewed === undefined ? undefined : $st(isRenewed ? 'bot_card_reinvests' : 'bot_card_pays_out'),
    ),
  ];
};

/** For lending bots: the money isn't lent again. It is paid out automatically, and the bot can't be closed. */
export const isLastTerm = (bot: ExchangeOrder): boolean => readLoan(botData(bot)).enable_recur === false;

const lastTermTips = (bot: ExchangeOrder): Tip[] => {
  const endDate = timeText(readLoan(botData(bot)).next_recur_timestamp);
  return bot.isRunning && isLastTerm(bot) && endDate
    ? [{ text: $st('bitfinex_lending_close_bot_hint', { endDate }), level: 'warning' }]
    : [];
};

/** Why a lending bot has ended. */
const endReasonText = (bot: ExchangeOrder, isRenewable: boolean | undefined): string => {
  if (!isRenewable) return $st('copy_bot_bitfinex_lending_order_dued');
  // A loan that renews itself has been closed: by the user, unless the server sends another reason.
  return endReason(bot)?.name ?? $st('copy_bot_bitfinex_lending_order_manual_close');
};

/** Lends coins at an external exchange. */
export const lending: PresentationOf<'bitfinex_certificate'> = {
  figures: (bot) => {
    const loan = readLoan(botData(bot));
    return [
      ...termsOfLoan(bot),
      textFigure($st('bitfinex_lending_my_bot_issue_times'), $num(loan.issue_profit_count)),
      bot.isRunning
        ? textFigure($st('copy_bot_mine_bot_next_arbitrage'), timeText(loan.next_issue_profit_timestamp))
        : textFigure($st('bot_order_cancel_reason_title'), endReasonText(bot, loan.default_enable_recur)),
      investedFigure(bot),
    ];
  },
  tips: lastTermTips,
  closingTips: lastTermTips,
  tags: undefined,
  listFigures: undefined,
  hasChart: false,
  next: undefined,
};

/** Shows when a bot will end that the user has closed, as its current round continues. */
const lastRoundTips = (bot: ExchangeOrder): Tip[] => {
  const record = toDualBot(bot);
  if (!record || !isCloseRequested(record)) return [];
  const date = timeText(currentRoundEnd(record) ?? 0);
  return [
    {
      text: date
        ? $st('dual_auto_order_will_close_tip_with_date', { date })
        : $st('dual_auto_order_will_close_tip'),
      level: 'warning',
    },
  ];
};

/** For both kinds: the money isn't invested again after the current term, mostly because the user has closed the bot. */
export const endsWithTerm = (bot: ExchangeOrder): boolean => {
  const record = toDualBot(bot);
  return record ? !hasNextRound(record) : isLastTerm(bot);
};

/** Reinvests in one dual investment after the other. */
export const dual: PresentationOf<'dual_auto'> = {
  figures: (bot) => {
    const [record, currentPrice] = [toDualBot(bot), latestPrice(bot)];
    // Undefined if this version of the app doesn't support its strategy.
    if (!record) return [investedFigure(bot)];
    const [strikeFigure, endFigure] = roundFiguresOfBot(record);
    return [
      // Investment, yearly return and number of rounds. The other figures are only on the bot's own page.
      ...detailFiguresOfBot(record, currentPrice).slice(0, 3),
      // Both are missing between two rounds. An unknown current price reads "--".
      ...(strikeFigure && endFigure
        ? [strikeFigure, latestPriceFigure(bot, Number(currentPrice ?? 0)), endFigure]
        : []),
    ];
  },
  tips: lastRoundTips,
  closingTips: lastRoundTips,
  tags: undefined,
  listFigures: undefined,
  hasChart: false,
  next: undefined,
};
