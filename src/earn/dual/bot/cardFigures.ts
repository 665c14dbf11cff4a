import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure, profitFigure, textFigure } from '@/bot/card/figureTexts';
import { type CoinValue, isNumber, valueAsNumber, yearText } from '@/earn/dual/figures';
import { DualSettlementStatus } from '@/earn/dual/orders/orderTerms';
import { DualCoinType } from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { isBetweenInvestments, isCycleBot, isRedeemed } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { summarizeBot, totalProfitInCurrency } from './botSummary';
import { getBCEndTime } from './roundEnd';
import { DCAutoStrategyState } from './stateFields';
import { leaderShareOf } from './userPayout';

// Investment and profit of a dual investment bot, as its card and page show them. `detailFigures` has the other values of the page.
// `price` is the current price of the base coin.
//
// Such a bot invests in one dual investment after another, called rounds. Each pays interest, and at its end, it may convert the
// invested coin at the strike price. Cycle bots buy and sell in turns; all others end with their first conversion.

/** `part`: the fraction of the profit to show, see `userPartOf`. */
export const toProfitFigure = (title: string, profit: CoinValue, ratio: string, part = 1) =>
  profitFigure(
    title,
    valueAsNumber(profit) * part,
    profit.unit,
    isNumber(ratio) ? Number(ratio) * 100 * part : undefined,
  );

/** Whether the profit includes interest that is only paid at the end of the round. */
export const isProfitPending = (bot: DualAutoBotOrder) =>
  bot.strategy_state !== DCAutoStrategyState.closed &&
  !isBetweenInvestments(bot) &&
  bot.current_invest?.settlement_state === DualSettlementStatus.UNSETTLED;

/** Title of a profit that includes pending interest. */
const pendingTitleOf = (bot: DualAutoBotOrder) => {
  if (!isCycleBot(bot)) return 'earn_expected_interest';
  const isSelling = bot.current_invest?.dual_type === DualCoinType.base;
  if (isSelling) return 'dual_bot_expected';
  // If the price falls, the bot buys above the market price. The profit doesn't include that loss, so it isn't called a total.
  return 'dual_bot_rounds_expected';
};

/**
 * The user's part of the total profit, as a fraction. If the bot is a copy, its leader gets the rest. This share is only due at the
 * end, so running bots show the whole profit.
 */
const userPartOf = (bot: DualAutoBotOrder, profit: number): number => {
  if (bot.strategy_state !== DCAutoStrategyState.closed || !profit) return 1;
  return 1 - leaderShareOf(bot, profit) / profit;
};

/** The user's yearly return since the start. Shown only after a day: extrapolated from a few hours, it means nothing. */
export const yearlyReturnOfBot = (bot: DualAutoBotOrder, price: string | undefined): Figure => {
  const summary = summarizeBot(bot, price);
  const rate = 'profitAPR' in summary ? summary.profitAPR : summary.totalProfitApy;
  const isTooEarly = (getBCEndTime(bot) ?? now()) - bot.create_time < day;
  const userRate = isNumber(rate)
    ? Number(rate) * userPartOf(bot, valueAsNumber(summary.totalProfit))
    : undefined;
  return textFigure($st('bot_card_yearly'), isTooEarly ? undefined : yearText(userRate));
};

/**
 * Total profit. One-time bots, which end with their first conversion, only show their interest, as the price of their coins can fall
 * until then. After an early redemption, their profit includes the loss from the price.
 */
export const totalProfitOfBot = (bot: DualAutoBotOrder, price: string | undefined): Figure => {
  const { totalProfit, totalProfitRatio } = summarizeBot(bot, price);
  const total = toProfitFigure(
    $st(isCycleBot(bot) || isRedeemed(bot) ? 'bot_card_total' : 'dual_bot_interest'),
    totalProfit,
    totalProfitRatio.value,
    userPartOf(bot, valueAsNumber(totalProfit)),
  );
  if (!isProfitPending(bot)) return total;
  // This title says that interest is still pending. The header of a card shows `since` instead of `title`, so both contain it.
  const title = $st(pendingTitleOf(bot));
  return { ...total, title, since: title, tone: 'plain' };
};

export const investmentOfBot = (bot: DualAutoBotOrder): Figure => {
  const { value, unit } = summarizeBot(bot).investment;
  return amountFigure($st('bot_card_invested'), Number(value), unit);
};

/** Profit in the quote coin, to compare bots with each other. Undefined if unknown. */
export const quoteProfitOfBot = (bot: DualAutoBotOrder, price: string | undefined) => {
  const summary = summarizeBot(bot, price);
  const total = totalProfitInCurrency(bot, summary, price);
  const userPart = userPartOf(bot, total);
  const profit = total * userPart;
  const percent = Number(summary.totalProfitRatio.value) * 100 * userPart;
  return Number.isFinite(profit) && Number.isFinite(percent) ? { profit, percent } : undefined;
};
