import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure, PresentationOf } from '@/bot/card/BotPresentation';
import {
  investmentFigure,
  latestPriceFigure,
  otherProfitFigure,
  priceFigure,
  profitFigure,
  textFigure,
} from '@/bot/card/figureTexts';
import { timeLeft } from '@/bot/card/nextPurchase';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { investedFigure, reducedFigure, reinvestedFigure } from '@/bot/card/totalFigures';
import { yearlyTotal } from '@/bot/card/yearlyFigures';
import { isFullyHedgingByOrder, isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { totalProfitOf } from '@/bot/profit/totals';
import { dollarCoin } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { coinName } from '@/market/pair/coinName';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';
import { gridTag, leverageTag } from './directionTags';
import { displayedLatestPrice, figuresOfFields, yearlyGridRate, costsOf } from './futuresGridFigures';
import { futuresGridTips } from './futuresGridTips';
import { movingLimitFigure } from './rangeMovement';

// Coin-margined grids trade at 1 ÷ the displayed price. Fields that end in `ForUI` contain the displayed values, the others those of
// the traded pair. For all other grids, both are the same.

const rangeFigures = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure[] => {
  // The short position of a fully hedged grid covers all of its coins. Such a grid never trades, so its range has no meaning.
  if (isFullyHedgingByOrder(bot)) return [];
  if (areRangesHidden(bot))
    return [textFigure($st('bot_grid_confirm_range'), $st('share_grid_prviacy_option'))];
  const displayedPair = grid.symbolForUI ?? bot;
  // `about` hides the limits on cards that show the range in a chart.
  return [
    { ...priceFigure($st('bot_card_low'), Number(grid.lowForUI), displayedPair), about: 'low' },
    { ...priceFigure($st('bot_card_high'), Number(grid.highForUI), displayedPair), about: 'high' },
    textFigure($st('bot_grid_confirm_count'), $num(grid.number)),
    ...movingLimitFigure(bot, grid),
  ];
};

/** Excludes margin that was added later. */
const gridInvestmentFigure = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure => {
  if (!grid.locked_order) return investedFigure(bot);
  // The user has locked coins until `lock_end_time`. Shows what they were worth in dollars at the start.
  const meaning = $st('bot_card_locked_text', { coin: coinName(bot.quote) });
  return { ...investmentFigure(grid.usdt_investment, dollarCoin), meaning };
};

/** Shown on every card, in addition to the fields that the user has selected for lists. */
const mainFigures = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure[] => [
  gridInvestmentFigure(bot, grid),
  { ...profitFigure($st('bot_card_grid_profit'), grid.gridProfit, bot.quote), breakdown: 'gridProfit' },
  ...yearlyGridRate(bot, grid),
  ...yearlyTotal(bot, totalProfitOf(bot)?.percent, costsOf(grid)),
  ...rangeFigures(bot, grid),
  ...(bot.isRunning && grid.locked_order && grid.lock_end_time
    ? [textFigure($st('bot_card_locked_until'), DateUtils.dateFormatter(grid.lock_end_time, 'YEAR_MINUTE'))]
    : []),
];

/** What the app shows about a futures grid: `listFigures` on cards in lists, `figures` everywhere else. */
export const futuresGrid: PresentationOf<'future_grid_v4'> = {
  tags: (bot) => {
    const { trendForUI, isTrendUnknown, customType, leverage } = bot.exchangeGridV4FuturesOrder;
    return [
      ...(isTrendUnknown ? [] : [gridTag(trendForUI, customType)]),
      leverageTag(leverage),
      // A bonus of the exchange funds the grid.
      ...(isPaidByBonus(bot) ? [{ text: $st('bot_card_bonus') }] : []),
    ];
  },
  figures: (bot) => {
    const grid = bot.exchangeGridV4FuturesOrder;
    return [
      ...mainFigures(bot, grid),
      {
        ...otherProfitFigure(bot, grid.unRealizedProfit, bot.quote),
        breakdown: bot.isRunning ? 'positionProfit' : undefined,
      },
      ...reducedFigure(bot),
      // Part of the total profit and of the investment.
      ...reinvestedFigure(bot),
      latestPriceFigure({ ...bot, ...grid.symbolForUI }, displayedLatestPrice(grid)),
      ...figuresOfFields(bot, grid),
    ];
  },
  listFigures: (bot, selectedFields) => {
    const grid = bot.exchangeGridV4FuturesOrder;
    return [...mainFigures(bot, grid), ...figuresOfFields(bot, grid, selectedFields)];
  },
  tips: futuresGridTips,
  hasChart: true,
  /** Countdown until the funds of a locked grid are released. The grid can continue after that. */
  next: ({ exchangeGridV4FuturesOrder: grid, timestamp }) =>
    grid.locked_order && grid.lock_end_time > now()
      ? {
          title: $st('bot_card_unlocks'),
          start: timestamp,
          interval: grid.lock_end_time - timestamp,
          textFor: timeLeft,
        }
      : undefined,
};
