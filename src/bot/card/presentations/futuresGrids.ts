import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure, PresentationOf } from '@/bot/card/BotPresentation';
import { isClosing, isTrading } from '@/bot/card/botState';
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

/** Explains how the range of a moving grid follows the price, or how far it has moved. Undefined if there is nothing to explain. */
const movementText = (bot: ExchangeOrder, grid: FuturesGridOrder): string | undefined => {
  const { trendForUI: trend, movingTopForUI: top, movingBottomForUI: bottom, lowForUI, highForUI } = grid;
  // The texts name both limits of the movement.
  if (!(top > 0 && bottom > 0)) return undefined;
  const limits = { movingLowerLimit: $num(bottom), movingHigherLimit: $num(top) };
  const isLong = trend === 'long';
  // The lower end of a long grid's range starts at the lower limit, and rises with the price. For short grids, the upper end starts
  // at the upper limit, and falls.
  const hasMoved = isLong ? Number(lowForUI) !== bottom : Number(highForUI) !== top;
  if (hasMoved)
    return isLong
      ? $st('bot.futures.grid.moon.arbitrage.content.raised', { ...limits, lowerLimit: $num(lowForUI) })
      : $st('bot.futures.grid.moon.arbitrage.content.lowered', { ...limits, higherLimit: $num(highForUI) });
  // Once a stop was reached, the grid only waits to close.
  const canStillMove = isTrading(bot) && !isClosing(bot) && !grid.tpsl_close_pending;
  if (!canStillMove) return undefined;
  return isLong
    ? $st('bot.futures.grid.moon.arbitrage.content.init', limits)
    : $st('bot.futures.grid.moon.arbitrage.content.init_short', limits);
};

/** The limit up to which the range of a moving grid follows the price: upwards for long grids, downwards for short ones. */
const movingLimit = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure[] => {
  const { trendForUI: trend, movingTopForUI: top, movingBottomForUI: bottom } = grid;
  const pair = grid.symbolForUI ?? bot;
  if (trend === 'long' && top > 0)
    return [{ ...priceFigure($st('bot_card_moves_up_to'), top, pair), meaning: movementText(bot, grid) }];
  if (trend === 'short' && bottom > 0)
    return [
      { ...priceFigure($st('bot_card_moves_down_to'), bottom, pair), meaning: movementText(bot, grid) },
    ];
  return [];
};

/** Empty for fully hedged grids, which never trade. */
const rangeFigures = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure[] => {
  if (isFullyHedgingByOrder(bot)) return [];
  if (areRangesHidden(bot))
    return [textFigure($st('bot_grid_confirm_range'), $st('share_grid_prviacy_option'))];
  const pair = grid.symbolForUI ?? bot;
  // `about` hides the limits on cards that show the range in a chart.
  return [
    { ...priceFigure($st('bot_card_low'), Number(grid.lowForUI), pair), about: 'low' },
    { ...priceFigure($st('bot_card_high'), Number(grid.highForUI), pair), about: 'high' },
    textFigure($st('bot_grid_confirm_count'), $num(grid.number)),
    ...movingLimit(bot, grid),
  ];
};

/**
 * Shown on every card, in addition to the fields that the user has selected for lists. In a locked grid (`locked_order`), the user
 * can't withdraw the coins before `lock_end_time`.
 */
const mainFigures = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure[] => [
  // All percentages refer to this amount, which excludes margin that was added later.
  grid.locked_order
    ? {
        ...investmentFigure(grid.usdt_investment, dollarCoin),
        meaning: $st('bot_card_locked_text', { coin: coinName(bot.quote) }),
      }
    : investedFigure(bot),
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
  /** Countdown until the locked funds are released. The grid can continue after that. */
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
