import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Tip } from '@/bot/card/BotPresentation';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { activeSidesOf } from '@/bot/futuresGrid/hedge/activeSides';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import type { HedgeSideRecord } from '@/bot/read/hedgeGridRecord';
import { trendNames } from './directionTags';

// A hedge is a bot with two futures grids, its long and its short side. Each has its own range and trigger price.

type RangeExit = 'low' | 'high';
const rangeExitOf = (side: HedgeSideRecord | undefined): RangeExit | undefined => {
  // Unlike `isRunning`, excludes paused sides.
  if (!side?.latestPrice || side.innerStatus !== 'running') return undefined;
  if (side.latestPrice < side.low) return 'low';
  return side.latestPrice > side.high ? 'high' : undefined;
};
/** For a price outside of both ranges, on the same end. */
const textsForBothSides = {
  low: 'hedge_grid_futures_order_out_range_low',
  high: 'hedge_grid_futures_order_out_range_high',
} as const;
/** These texts name the side. */
const textsForOneSide = {
  low: 'hedge_grid_futures_trend_order_out_range_low',
  high: 'hedge_grid_futures_trend_order_out_range_high',
} as const;

/** Warns of prices outside the range of a side. */
const rangeTips = (long?: HedgeSideRecord, short?: HedgeSideRecord): Tip[] => {
  const [longExit, shortExit] = [rangeExitOf(long), rangeExitOf(short)];
  if (longExit && longExit === shortExit)
    return [{ level: 'warning', text: $st(textsForBothSides[longExit]) }];
  return [long, short].flatMap((side): Tip[] => {
    const rangeExit = rangeExitOf(side);
    if (!side || !rangeExit) return [];
    const trend = $st(trendNames[side.trend]);
    return [{ level: 'warning', text: $st(textsForOneSide[rangeExit], { trend }) }];
  });
};

/** Names the sides that wait for their trigger price. */
const waitingTips = (bot: BotOf<'future_hedge_grid'>): Tip[] =>
  activeSidesOf(bot).flatMap((name): Tip[] => {
    const side = bot.exchangeGridV4FuturesHedgeGridOrder[name];
    if (!side?.isConditionAndNotTriggered) return [];
    const values = { trend: $st(trendNames[side.trend]), price: $num(side.conditionForUI) };
    return [{ level: 'hint', text: $st('bot_card_side_waits', values) }];
  });

export const hedgeTips = (bot: BotOf<'future_hedge_grid'>): Tip[] => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder;
  if (!bot.isRunning) return [];
  return [...waitingTips(bot), ...(areRangesHidden(bot) ? [] : rangeTips(long, short))];
};
