import { ExchangeOrderType, OrderInnerStatus } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { hasTriggerPrice } from '@/bot/read/spotGridRecord';
import { toNumberOrZero, toTimestamp } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { isRecord } from '@/network/values';
import { botData, hasNeverTraded, isPaused } from './botState';
import { type RunningPeriod, runningTimeOf } from './yearlyRate';

// The period in which a bot has traded, from which its yearly rate is calculated. It can start long after the bot was created, as
// some bots wait for a price.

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
  if (!hasRun || hasNeverTraded(bot) || hasOpeningLimit(bot)) return false;
  // The records of portfolios contain the time at which the trigger price was reached.
  if (bot.exchangeSROrder) return true;
  const data = botData(bot);
  const sides = [data.long, data.short].filter(isRecord);
  if (!sides.length) return !hasTriggerPrice(data);
  // The grids of a hedge have their own trigger prices. The first one to trade starts the hedge.
  return !sides.every(hasTriggerPrice);
};

/**
 * Whether a return can be extrapolated to a year. Less than a day is too short, and closed bots without a closing time have an
 * unknown duration. Single positions have no yearly rate either.
 */
export const hasYearlyRate = (bot: ExchangeOrder): boolean =>
  bot.orderType !== ExchangeOrderType.futuresLite &&
  !hasNeverTraded(bot) &&
  !isPaused(bot) &&
  // A grid in this step may still be waiting for its opening limit.
  bot.innerStatus !== OrderInnerStatus.openPosition &&
  (bot.isRunning || bot.closeTimestamp !== 0) &&
  runningTimeOf(runningPeriodOf(bot)) >= day;
