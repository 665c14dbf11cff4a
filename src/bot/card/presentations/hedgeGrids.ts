import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure, PresentationOf } from '@/bot/card/BotPresentation';
import {
  amountFigure,
  latestPriceFigure,
  otherProfitFigure,
  profitFigure,
  textFigure,
} from '@/bot/card/figureTexts';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { investedFigure, reducedFigure } from '@/bot/card/totalFigures';
import { yearlyGrid, yearlyTotal } from '@/bot/card/yearlyFigures';
import { compactLiquidationText } from '@/bot/futuresGrid/liquidationText';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { HedgeGridOrder, HedgeSideRecord } from '@/bot/read/hedgeGridRecord';
import { toNumberOrZero } from '@/network/answer/fields';
import { leverageTag, trendTag } from './directionTags';
import { costsOf, yearlyGridRate } from './futuresGridFigures';
import { hedgeTips } from './hedgeTips';

// A hedge is a bot with two futures grids, its long and its short side, which share their margin. Not to be confused with a hedged
// grid, a single grid whose coins cover its debt.

/** Yearly rates of one side of a hedge, for the time in which it ran. */
export const yearlyRatesOfSide = (bot: ExchangeOrder, side: HedgeSideRecord): Figure[] => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  if (!hedge || (side.isRunning && side.isConditionAndNotTriggered)) return [];
  const sideBot = {
    ...bot,
    isRunning: side.isRunning,
    innerStatus: side.innerStatus,
    timestamp: side.timestamp || bot.timestamp,
    closeTimestamp: side.closeTimestamp || bot.closeTimestamp,
  };
  // A side can lose more than its own investment: that of the other side is margin for this one, too, and so is margin that was
  // added to the hedge. The displayed yearly loss can't exceed the sum of these `costs`.
  const otherInvestment = hedge.totalCost - side.totalCost;
  const costs = { totalCost: side.totalCost, extraMargin: otherInvestment + hedge.extra_margin };
  return [
    yearlyGrid(sideBot, side.gridProfitPercent, costs),
    ...yearlyTotal(sideBot, side.totalProfitPercent, costs),
  ];
};

const rangeText = (bot: ExchangeOrder, side?: HedgeSideRecord) =>
  side &&
  (areRangesHidden(bot) ? $st('share_grid_prviacy_option') : `${$num(side.low)} – ${$num(side.high)}`);

const latestPriceOf = ({ long, short }: HedgeGridOrder) =>
  toNumberOrZero([long, short].find((side) => side?.latestPrice)?.latestPrice);

/** Price at which the last side of an ended hedge has closed, or 0 if that is ambiguous. */
export const hedgeClosePriceOf = ({ long, short }: HedgeGridOrder) => {
  const sides = [long, short].filter((side) => side !== undefined);
  const closeTime = Math.max(...sides.map(({ closeTimestamp }) => closeTimestamp));
  // Both sides if they have closed at the same time, or if both times are unknown.
  const lastSides = sides.filter(({ closeTimestamp }) => closeTimestamp === closeTime);
  const closingPrices = new Set(lastSides.map(({ closedPrice }) => closedPrice));
  return closingPrices.size === 1 ? toNumberOrZero([...closingPrices][0]) : 0;
};

/** Content of the cards that show a hedge in lists of bots. */
export const hedgeGrid: PresentationOf<'future_hedge_grid'> = {
  tags: (bot) => {
    const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder;
    const sides = [long, short].filter((side) => side !== undefined);
    // Each side has its own leverage.
    const leverages = new Set(sides.map(({ leverage }) => leverageTag(leverage).text));
    return [
      // A side that was closed while the other one is still running has a tag without colour.
      ...sides.map(({ trend, isRunning }) => trendTag(trend, isRunning || !bot.isRunning)),
      // A leader can hide the sides.
      ...(sides.length ? [{ text: [...leverages].join(' / ') }] : []),
    ];
  },
  figures: (bot) => {
    const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
    const { long, short, extra_margin: extraMargin } = hedge;
    const runningSides = [long, short].flatMap((side) => (side?.isRunning ? [side] : []));
    return [
      investedFigure(bot),
      profitFigure($st('bot_card_grid_profit'), hedge.gridProfit, bot.quote),
      ...yearlyGridRate(bot, hedge),
      // `about` hides them on cards that show the ranges in a chart.
      { ...textFigure($st('bot_card_long_range'), rangeText(bot, long)), about: 'low' },
      { ...textFigure($st('bot_card_short_range'), rangeText(bot, short)), about: 'high' },
      ...(runningSides.length
        ? [textFigure($st('bot_card_liquidation'), runningSides.map(compactLiquidationText).join(' / '))]
        : []),
      // Not part of the investment, to which all percentages refer.
      ...(extraMargin ? [amountFigure($st('grid_futures_dynamic_margin'), extraMargin, bot.quote)] : []),
      ...yearlyTotal(bot, hedge.totalProfitPercent, costsOf(hedge)),
      latestPriceFigure(bot, bot.isRunning ? latestPriceOf(hedge) : hedgeClosePriceOf(hedge)),
      otherProfitFigure(bot, hedge.unRealizedProfit, bot.quote),
      ...reducedFigure(bot),
      textFigure($st('bot_card_trades'), $num(hedge.trx_history)),
    ];
  },
  tips: hedgeTips,
  listFigures: undefined,
  hasChart: true,
  next: undefined,
};
