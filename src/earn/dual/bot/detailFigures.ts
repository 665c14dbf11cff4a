import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { amountFigure, profitFigure, textFigure, unknownText } from '@/bot/card/figureTexts';
import { isNumber, isPositive, valueAsNumber } from '@/earn/dual/figures';
import { isBeingPlaced } from '@/earn/dual/orders/orderTerms';
import { getCurrentArbitrage } from '@/earn/dual/orders/roundProfit';
import { DualCoinType } from '@/earn/dual/terms';
import { coinName } from '@/market/pair/coinName';
import { DateUtils } from '@/network/date/DateUtils';
import { fixedWidthFormat } from '@/network/number/moneyFormat';
import { isBetweenInvestments, isCycleBot } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { summarizeCycleBot, summarizeOneTimeBot } from './botSummary';
import { investmentOfBot, isProfitPending, toProfitFigure, yearlyReturnOfBot } from './cardFigures';
import { DCAutoStrategyState } from './stateFields';

// Details of a dual investment bot: its rounds, its coins, and the components of its profit. `price` is the current price of the base
// coin.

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
  { arbitrageInterest: profitOfRounds, baseVolatile: priceProfit }: ReturnType<typeof summarizeCycleBot>,
): Figure[] => {
  if (!isNumber(priceProfit.value)) return [];
  // Not only interest: includes the difference between buying and selling prices.
  const roundsTitle = $st(isProfitPending(bot) ? 'dual_bot_rounds_expected' : 'dual_bot_rounds_gain');
  return [
    toProfitFigure(roundsTitle, profitOfRounds, profitOfRounds.ratio.value),
    toProfitFigure($st('dual_bot_price_gain'), priceProfit, priceProfit.ratio.value),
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
