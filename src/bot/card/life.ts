import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { $st } from '@/base/texts/translate';
import { now } from '@/network/clock/now';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { isRecord } from '@/network/values';
import { annualizedHandle, calculateAnnualized, type Earned } from '@/bot/card/yearlyRate';
import { OrderUtils } from '@/trade_api/bots/botSymbols';
import { kindOf } from '@/trade_api/kinds/kinds';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { Data } from '@/trade_api/orders/fields';
import { getInnerOrder } from '@/trade_api/orders/innerRecords';
import type { Figure } from './BotFace';
import { said } from './figureTexts';

const day = 86_400_000;

/** What the server tells of a bot of its kind, for fields that only a card shows. */
export const dataOf = ({ originOrderData }: ExchangeOrder): Data =>
  isRecord(originOrderData.hm_order_data) ? originOrderData.hm_order_data : {};

export const isPaused = ({ isRunning, innerStatus }: ExchangeOrder): boolean =>
  isRunning && innerStatus === OrderInnerStatus.paused;

/** It trades, so that it matters where the price is. */
export const isTrading = ({ isRunning, innerStatus }: ExchangeOrder): boolean =>
  isRunning && innerStatus === OrderInnerStatus.running;

/** Whether it waits for a trigger price that has not come yet. */
export const isWaiting = (bot: ExchangeOrder): boolean => {
  if (!bot.isRunning || !kindOf(bot.orderType)?.waits) return false;
  const record = getInnerOrder(bot);
  return (
    record !== undefined &&
    'isConditionAndNotTriggered' in record &&
    record.isConditionAndNotTriggered === true
  );
};

/** Whether the latest prices of all that it holds are known: without them, what it has gained isn't. */
export const hasPrices = (bot: ExchangeOrder): boolean => {
  if (!bot.isRunning) return true;
  const pairs = OrderUtils.getPricePairs(bot).map((pair) => ({ ...pair, market: pair.market || undefined }));
  const prices = getTickerSocket().collector(pairs)();
  return pairs.every((pair) => prices.has(getSymbolKey(pair)));
};

/** What a bot would earn in a year, if it went on like this; of one with leverage also what it can lose. */
export const yearly = (
  bot: ExchangeOrder,
  percent: number | undefined,
  paid?: { totalCost: number; extraMargin: number },
): Figure => {
  const title = $st('bot_card_yearly');
  // What came of a few hours says nothing about a year.
  const isYoung = bot.isRunning && now() - bot.timestamp < day;
  if (percent === undefined || isWaiting(bot) || isYoung) return said(title, undefined);
  const earned: Earned = {
    isRunning: bot.isRunning,
    percent,
    createTime: bot.timestamp,
    closeTime: bot.closeTimestamp,
  };
  return said(title, paid ? annualizedHandle(earned, paid) : calculateAnnualized(earned));
};
