import { ExchangeOrderType, OrderInnerStatus } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { hasTriggerPrice } from '@/bot/read/gridFields';
import { gridOf } from '@/bot/read/gridOf';
import { toNumberOrZero, toTimestamp } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { isRecord } from '@/network/values';
import { botData, hasNeverStarted, isPaused } from './botState';
import { type RunningPeriod, runningTimeOf } from './yearlyRate';

// The period in which a bot has traded. It can start long after the bot was created, as some bots wait for a price.

/**
 * Period from a bot's first trades to its end. It starts after the creation if a portfolio has waited for a trigger price, or a
 * recurring plan for its start time. The records of other bots only contain their creation.
 */
export const runningPeriodOf = (bot: ExchangeOrder): RunningPeriod => {
  const { isRunning, timestamp, closeTimestamp, exchangeSROrder: portfolio } = bot;
  const isPlan = (bot.exchangeAIPOrder ?? bot.exchangeEnhancedAipOrder) !== undefined;
  return {
    isRunning,
    startTime: Math.max(
      timestamp,
      // Includes removed coins, as one of them can have started the bot.
      ...(portfolio?.coins.map(({ triggerTime }) => triggerTime) ?? []),
      isPlan ? toNumberOrZero(toTimestamp(botData(bot).start_time)) : 0,
    ),
    endTime: closeTimestamp || undefined,
  };
};

/** Whether a spot grid had a price limit for its initial trade, and may have waited for it. */
const hasOpeningLimit = (bot: ExchangeOrder): boolean => {
  const { openPositionBuyLimit = 0, openPositionSellLimit = 0 } = gridOf(bot) ?? {};
  return openPositionBuyLimit > 0 || openPositionSellLimit > 0;
};

/**
 * Whether the bot has traded, and its record says since when. The records of grids that waited for a trigger price or an
 * opening limit don't contain the time at which it was reached.
 */
export const isStartKnown = (bot: ExchangeOrder): boolean => {
  const { startTime, endTime = Infinity } = runningPeriodOf(bot);
  const hasRun = startTime < endTime;
  if (!hasRun || hasNeverStarted(bot) || hasOpeningLimit(bot)) return false;
  // The records of portfolios contain the time at which the trigger price was reached.
  if (bot.exchangeSROrder) return true;
  const data = botData(bot);
  // A hedge has two grids with their own trigger prices. If one of them has none, the hedge has started with it.
  const gridsOfHedge = [data.long, data.short].filter(isRecord);
  if (gridsOfHedge.length) return gridsOfHedge.some((grid) => !hasTriggerPrice(grid));
  return !hasTriggerPrice(data);
};

/**
 * Whether a return can be extrapolated to a year. Doesn't require a known start, as the server calculates the rates of published
 * bots. If the app calculates a rate from `runningPeriodOf`, `isStartKnown` must be true, too.
 */
export const hasYearlyRate = (bot: ExchangeOrder): boolean => {
  const isSinglePosition = bot.orderType === ExchangeOrderType.futuresLite;
  if (isSinglePosition || hasNeverStarted(bot) || isPaused(bot)) return false;
  // A grid in this step may still be waiting for its opening limit.
  if (bot.innerStatus === OrderInnerStatus.openPosition) return false;
  const isDurationKnown = bot.isRunning || bot.closeTimestamp !== 0;
  // Less than a day is too short to be extrapolated.
  return isDurationKnown && runningTimeOf(runningPeriodOf(bot)) >= day;
};
