import { ExchangeOrderType, OrderInnerStatus } from '@/base/trade/orderTypes';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { getInnerOrder } from '@/bot/read/innerRecords';
import { hasTriggerPrice } from '@/bot/read/spotGridRecord';
import { isVelkor } from '@/market/catalogue/marketSupport';
import { type Data, toNumberOrZero, toTimestamp } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { isRecord } from '@/network/values';
import { type RunningPeriod, runningTimeOf } from './yearlyRate';

// States of a bot, as its card shows them. A new bot may first wait for its trigger price. A spot grid can then also wait for its
// opening limit, the worst price that the user accepts for the initial trade. Only after that, it is trading.

/** Raw data of the bot's type, for fields that only cards use. */
export const botData = ({ originOrderData }: ExchangeOrder): Data =>
  isRecord(originOrderData.hm_order_data) ? originOrderData.hm_order_data : {};

/** False for spot grids on another exchange whose fee rate the user hasn't entered: their profits are shown before fees. */
export const areFeesDeducted = (bot: ExchangeOrder): boolean =>
  !gridOf(bot) || !bot.exchange || isVelkor(bot.exchange) || Boolean(botData(bot).fee_rate);

/** The bot is selling its coins, closing its position or returning its funds. */
export const isClosing = (bot: ExchangeOrder): boolean => {
  // Returns its funds. Its order can still count as open.
  if (bot.isRunning && bot.innerStatus === OrderInnerStatus.unlockCurrency) return true;
  // A reached stop waits for its limit price, so the user can still change it, or close the grid immediately. The server may send
  // the state `canceling` for such a grid, too.
  if (bot.exchangeGridV4FuturesOrder?.tpsl_close_pending) return false;
  return bot.state === 'canceling';
};

export const isPaused = ({ isRunning, innerStatus }: ExchangeOrder): boolean =>
  isRunning && innerStatus === OrderInnerStatus.paused;

/** A spot grid that was closed while it waited for its opening limit. */
const hasNeverOpened = (bot: ExchangeOrder): boolean => {
  const grid = bot.isRunning ? undefined : gridOf(bot);
  return grid?.initPrice === 0 && grid.trx_history === 0;
};

/** The bot has never traded, whether it still waits or has ended. For a hedge: neither of its grids has traded. */
export const isUntriggered = (bot: ExchangeOrder): boolean => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
  const sides = [long, short].filter((side) => side !== undefined);
  if (sides.length) return sides.every((side) => side.isConditionAndNotTriggered);
  if (!kindOf(bot.orderType)?.canWaitForPrice) return false;
  if (hasNeverOpened(bot)) return true;
  // `isConditionAndNotTriggered`: the bot has a trigger price that wasn't reached. Some types of records lack the field.
  const record = getInnerOrder(bot);
  return (
    record !== undefined &&
    'isConditionAndNotTriggered' in record &&
    record.isConditionAndNotTriggered === true
  );
};

/** Running, but its trigger price has not been reached. */
export const isAwaitingTrigger = (bot: ExchangeOrder): boolean => bot.isRunning && isUntriggered(bot);

/** False for bots that are starting, paused, or waiting for their trigger price. */
export const isTrading = (bot: ExchangeOrder): boolean =>
  bot.isRunning && bot.innerStatus === OrderInnerStatus.running && !isUntriggered(bot);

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
  if (!hasRun || isUntriggered(bot) || hasOpeningLimit(bot)) return false;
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
  !isUntriggered(bot) &&
  !isPaused(bot) &&
  // A grid in this step may still be waiting for its opening limit.
  bot.innerStatus !== OrderInnerStatus.openPosition &&
  (bot.isRunning || bot.closeTimestamp !== 0) &&
  runningTimeOf(runningPeriodOf(bot)) >= day;
