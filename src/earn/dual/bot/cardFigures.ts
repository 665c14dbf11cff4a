import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure, profitFigure, textFigure, unknownText } from '@/bot/card/figureTexts';
import { type CoinValue, isNumber, isPositive, valueAsNumber, yearText } from '@/earn/dual/figures';
import { getCurrentArbitrage } from '@/earn/dual/orders/roundProfit';
import { DualCoinType, DualSettlementStatus, isBeingPlaced } from '@/earn/dual/terms';
import { coinName } from '@/market/pair/coinName';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { DateUtils } from '@/network/date/DateUtils';
import { fixedWidthFormat } from '@/network/number/moneyFormat';
import { getBCEndTime, isBetweenInvestments, isCycleBot, isRedeemed } from './autoState';
import { DCAutoStrategyState, type DualAutoBotOrder } from './autoTerms';
import { summarizeBot, summarizeCycleBot, summarizeOneTimeBot, totalProfitInCurrency } from './botSummary';
import { leaderShareOf } from './userPayout';

// Formatted values for the cards and the page of a dual investment bot. `price` is the current price of the base coin.
//
// Such a bot invests in one dual investment after another, called rounds. Each pays interest, and at its end, it may convert the
// invested coin at the strike price. Cycle bots buy and sell in turns; all others end with their first conversion.

/** `part`: the fraction of the profit to show, see `userPartOf`. */
const toProfitFigure = (title: string, profit: CoinValue, ratio: string, part = 1) =>
  profitFigure(
    title,
    valueAsNumber(profit) * part,
    profit.unit,
    isNumber(ratio) ? Number(ratio) * 100 * part : undefined,
  );

/** Whether the profit includes interest that is only paid at the end of the round. */
const isProfitPending = (bot: DualAutoBotOrder) =>
  bot.strategy_state !== DCAutoStrategyState.closed &&
  !isBetweenInvestments(bot) &&
  bot.current_invest?.settlement_state === DualSettlementStatus.UNSETTLED;

/**
 * Title of a profit that includes pending interest. For a cycle bot that sells its coins, this is the expected total profit. While it
 * buys, it is only the expected profit of its rounds: if the price falls, the bot buys above the current price, and that loss isn't
 * included.
 */
const pendingTitleOf = (bot: DualAutoBotOrder) => {
  if (!isCycleBot(bot)) return 'earn_expected_interest';
  return bot.current_invest?.dual_type === DualCoinType.base
    ? 'dual_bot_expected'
    : 'dual_bot_rounds_expected';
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

/** Base coins of a bot, and their average cost. Empty without any. */
const holdingFigures = (
  { base, strategy_state }: DualAutoBotOrder,
  { amount, avgCost, unit }: ReturnType<typeof summarizeCycleBot>['baseHolding'],
): Figure[] => {
  if (!isPositive(amount) || !isNumber(avgCost)) return [];
  const averageCost = {
    title: $st('spot_coin_average_price'),
    value: $num(avgCost, fixedWidthFormat(avgCost)),
    unit: coinName(unit),
  };
  // Closed bots have paid out their coins.
  if (strategy_state === DCAutoStrategyState.closed) return [averageCost];
  return [amountFigure($st('dual_bot_holds'), Number(amount), base), averageCost];
};

/** Interest that the current round pays at its end. Empty between two rounds, and until the whole round is invested. */
const roundInterest = (
  bot: DualAutoBotOrder,
  interest: ReturnType<typeof summarizeCycleBot>['currentArbitrage'],
): Figure[] => {
  const { current_invest: round } = bot;
  if (!isProfitPending(bot) || (round && isBeingPlaced(round))) return [];
  const figure = toProfitFigure($st('dual_bot_current_interest'), interest, interest.ratio.value);
  return [{ ...figure, tone: 'plain' }];
};

/**
 * The two components of a cycle bot's profit: that of its rounds, and that from the price of its base coins. Empty without base coins:
 * the whole profit then comes from the rounds, and the total already shows it.
 */
const profitComponents = (
  bot: DualAutoBotOrder,
  { arbitrageInterest, baseVolatile }: ReturnType<typeof summarizeCycleBot>,
): Figure[] => {
  if (!isNumber(baseVolatile.value)) return [];
  // Not only interest: includes the difference between buying and selling prices.
  const roundsTitle = $st(isProfitPending(bot) ? 'dual_bot_rounds_expected' : 'dual_bot_rounds_gain');
  return [
    toProfitFigure(roundsTitle, arbitrageInterest, arbitrageInterest.ratio.value),
    toProfitFigure($st('dual_bot_price_gain'), baseVolatile, baseVolatile.ratio.value),
  ];
};

/** Investment, yearly return, rounds, coins, and the components of the profit. */
export const detailFiguresOfBot = (bot: DualAutoBotOrder, price: string | undefined): Figure[] => {
  const rounds = textFigure($st('bot_card_rounds'), bot.round === undefined ? undefined : $num(bot.round));
  if (!isCycleBot(bot)) {
    const { baseHolding } = summarizeOneTimeBot(bot, price);
    return [
      investmentOfBot(bot),
      yearlyReturnOfBot(bot, price),
      rounds,
      ...roundInterest(bot, getCurrentArbitrage(bot)),
      ...holdingFigures(bot, baseHolding),
    ];
  }
  const summary = summarizeCycleBot(bot, price);
  return [
    investmentOfBot(bot),
    yearlyReturnOfBot(bot, price),
    rounds,
    ...profitComponents(bot, summary),
    ...roundInterest(bot, summary.currentArbitrage),
    ...holdingFigures(bot, summary.baseHolding),
  ];
};

/** Strike price and end of the current round. Empty between two rounds. */
export const roundFiguresOfBot = (bot: DualAutoBotOrder): Figure[] => {
  const { current_invest: round, strategy_state } = bot;
  if (!round || strategy_state === DCAutoStrategyState.closed || isBetweenInvestments(bot)) return [];
  return [
    {
      title: $st(round.dual_type === DualCoinType.base ? 'dual_bot_sells_at' : 'dual_bot_buys_at'),
      value: $num(round.strike),
    },
    textFigure($st('dual_order_ends'), DateUtils.dateFormatter(round.expire_time, 'MONTH_MINUTE')),
  ];
};

/**
 * Unrealized profit of the coins that a cycle bot holds between buying and selling. Empty if they are worth less than a cent.
 */
export const unrealizedProfitOfBot = (bot: DualAutoBotOrder, price: string | undefined): Figure[] => {
  const { base, currency, hold_base_amount: baseAmount, auto_static } = bot;
  if (
    !isCycleBot(bot) ||
    !isNumber(baseAmount) ||
    !isNumber(price) ||
    Number(baseAmount) * Number(price) <= 0.01
  )
    return [];
  const { totalProfit } = summarizeCycleBot(bot, price);
  // `income` values the held coins at the price of their purchase, so the remainder comes from price changes since then.
  const profit = valueAsNumber(totalProfit) - Number(auto_static?.income);
  // Amount and percentage are separate figures here, so this one needs no title.
  const { value, unit, tone, percent } = profitFigure(
    '',
    profit,
    currency,
    (profit / Number(auto_static?.investment)) * 100,
  );
  return [
    { title: $st('copy_bot_buy_and_sell_holing_coin_profit'), value, unit, tone },
    amountFigure(
      $st('copy_buy_and_sell_total_hold_coin', { coin: coinName(base) }),
      Number(baseAmount),
      base,
    ),
    { title: $st('holing_coin_profit_ratio'), value: percent ?? unknownText, tone },
  ];
};
