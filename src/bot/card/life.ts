import { $st } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { getInnerOrder } from '@/bot/read/innerRecords';
import type { Data } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { isRecord } from '@/network/values';
import type { Figure } from './BotFace';
import { said, unknown } from './figureTexts';
import { annualizedHandle, calculateAnnualized, type Earned, lifeOf } from './yearlyRate';

/** What the server tells of a bot of its kind, for fields that only a card shows. */
export const botData = ({ originOrderData }: ExchangeOrder): Data =>
  isRecord(originOrderData.hm_order_data) ? originOrderData.hm_order_data : {};

export const isPaused = ({ isRunning, innerStatus }: ExchangeOrder): boolean =>
  isRunning && innerStatus === OrderInnerStatus.paused;

/** It trades, so that it matters where the price is. */
export const isTrading = ({ isRunning, innerStatus }: ExchangeOrder): boolean =>
  isRunning && innerStatus === OrderInnerStatus.running;

/** Whether it waits for a trigger price that has not come yet; a hedge does as long as none of its grids has begun. */
export const isWaiting = (bot: ExchangeOrder): boolean => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
  const sides = [long, short].filter((side) => side !== undefined);
  if (bot.isRunning && sides.length) return sides.every((side) => side.isConditionAndNotTriggered);
  if (!bot.isRunning || !kindOf(bot.orderType)?.waits) return false;
  const record = getInnerOrder(bot);
  return (
    record !== undefined &&
    'isConditionAndNotTriggered' in record &&
    record.isConditionAndNotTriggered === true
  );
};

/** What a bot would earn in a year, if it went on like this; of one with leverage also what it can lose. */
export const yearly = (
  bot: ExchangeOrder,
  percent: number | undefined,
  paid?: { totalCost: number; extraMargin: number },
): Figure => {
  const title = $st('bot_card_yearly');
  const { isRunning, timestamp: createTime, closeTimestamp: closeTime } = bot;
  // Baskets tell when each of their coins has begun.
  const triggerTime = Math.max(0, ...heldCoins(bot.exchangeSROrder).map((coin) => coin.triggerTime));
  const earned: Earned = { isRunning, percent: percent ?? 0, createTime, closeTime, triggerTime };
  // What came of a few hours says nothing about a year, also once the bot has ended; nor does a time that nobody knows.
  // One that is paused does not go on like this.
  const isLong = lifeOf(earned) >= day && (isRunning || closeTime !== 0);
  if (percent === undefined || Number.isNaN(percent) || isWaiting(bot) || isPaused(bot) || !isLong)
    return said(title, undefined);
  return said(title, paid ? annualizedHandle(earned, paid) : calculateAnnualized(earned));
};

/** The same of what the trades of a grid have earned: what its coins have gained or lost stands beside it. */
export const yearlyGrid = (...about: Parameters<typeof yearly>): Figure => ({
  ...yearly(...about),
  title: $st('bot_card_yearly_grid'),
});

/** The same of what an arbitrage was paid for its position: what its prices have brought or cost stands beside it. */
export const yearlyFunding = (...about: Parameters<typeof yearly>): Figure => ({
  ...yearly(...about),
  title: $st('bot_card_yearly_funding'),
});

/** The same of all that it has earned, beside the part that its trades have. It says nothing before there is such a rate. */
export const yearlyTotal = (
  bot: ExchangeOrder,
  percent: number | undefined,
  paid?: { totalCost: number; extraMargin: number },
): Figure[] => {
  const rate = yearly(bot, percent, paid);
  return rate.value === unknown ? [] : [{ ...rate, title: $st('bot_card_yearly_total') }];
};
