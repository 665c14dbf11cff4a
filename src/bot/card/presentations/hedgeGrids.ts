import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure, PresentationOf, Tip } from '@/bot/card/BotPresentation';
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
import { activeSidesOf } from '@/bot/futuresGrid/hedge/activeSides';
import { compactLiquidationText } from '@/bot/futuresGrid/liquidationText';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { HedgeGridOrder, HedgeSideRecord } from '@/bot/read/hedgeGridRecord';
import { toNumberOrZero } from '@/network/answer/fields';
import { trendNames, leverageTag, trendTag } from './directionTags';
import { costsOf, yearlyGridRate } from './futuresGridFigures';

// A hedge is a bot with two futures grids, one long and one short, which share their margin. Not to be confused with a hedged grid,
// a single grid whose coins cover its debt.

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
  // A side can lose more than its own investment, as the money of the other side is margin for both. The displayed yearly loss ends
  // where all of it is lost.
  const otherSideCost = hedge.totalCost - side.totalCost;
  const costs = { totalCost: side.totalCost, extraMargin: otherSideCost + hedge.extra_margin };
  return [
    yearlyGrid(sideBot, side.gridProfitPercent, costs),
    ...yearlyTotal(sideBot, side.totalProfitPercent, costs),
  ];
};

type RangeExit = 'low' | 'high';
const rangeExitOf = (side: HedgeSideRecord | undefined): RangeExit | undefined => {
  // Unlike `isRunning`, excludes paused sides.
  if (!side?.latestPrice || side.innerStatus !== 'running') return undefined;
  if (side.latestPrice < side.low) return 'low';
  return side.latestPrice > side.high ? 'high' : undefined;
};
const rangeExitTexts = {
  low: 'hedge_grid_futures_trend_order_out_range_low',
  high: 'hedge_grid_futures_trend_order_out_range_high',
} as const;

/** Warns of prices outside the range of a side. If the price is above both ranges, or below both, the text names no side. */
const hedgeTips = (long?: HedgeSideRecord, short?: HedgeSideRecord): Tip[] => {
  const [longExit, shortExit] = [rangeExitOf(long), rangeExitOf(short)];
  if (longExit && longExit === shortExit)
    return [
      {
        level: 'warning',
        text: $st(
          longExit === 'low'
            ? 'hedge_grid_futures_order_out_range_low'
            : 'hedge_grid_futures_order_out_range_high',
        ),
      },
    ];
  return [long, short].flatMap((side): Tip[] => {
    const rangeExit = rangeExitOf(side);
    const trend = $st(trendNames[side?.trend ?? 'long']);
    return rangeExit ? [{ level: 'warning', text: $st(rangeExitTexts[rangeExit], { trend }) }] : [];
  });
};

const waitingSides = (bot: BotOf<'future_hedge_grid'>): Tip[] =>
  activeSidesOf(bot).flatMap((name): Tip[] => {
    const side = bot.exchangeGridV4FuturesHedgeGridOrder[name];
    if (!side?.isConditionAndNotTriggered) return [];
    const values = { trend: $st(trendNames[side.trend]), price: $num(side.conditionForUI) };
    return [{ level: 'hint', text: $st('bot_card_side_waits', values) }];
  });

const rangeText = (bot: ExchangeOrder, side?: HedgeSideRecord) =>
  side &&
  (areRangesHidden(bot) ? $st('share_grid_prviacy_option') : `${$num(side.low)} – ${$num(side.high)}`);

/**
 * Current price. For an ended hedge, the price at which its last side has closed, or 0 if the record doesn't say which one that
 * was.
 */
export const hedgePriceOf = ({ long, short }: HedgeGridOrder, isRunning: boolean) => {
  const sides = [long, short].filter((side) => side !== undefined);
  if (isRunning) return toNumberOrZero(sides.find(({ latestPrice: price }) => price)?.latestPrice);
  const closeTime = Math.max(...sides.map(({ closeTimestamp }) => closeTimestamp));
  const closingPrices = new Set(
    sides.filter(({ closeTimestamp }) => closeTimestamp === closeTime).map(({ closedPrice }) => closedPrice),
  );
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
      latestPriceFigure(bot, hedgePriceOf(hedge, bot.isRunning)),
      otherProfitFigure(bot, hedge.unRealizedProfit, bot.quote),
      ...reducedFigure(bot),
      textFigure($st('bot_card_trades'), $num(hedge.trx_history)),
    ];
  },
  tips: (bot) => {
    const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder;
    if (!bot.isRunning) return [];
    return [...waitingSides(bot), ...(areRangesHidden(bot) ? [] : hedgeTips(long, short))];
  },
  listFigures: undefined,
  hasChart: true,
  next: undefined,
};
