import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { getInnerOrder } from '@/bot/read/innerRecords';
import { isVelkor } from '@/market/catalogue/marketSupport';
import type { Data } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

// States of a bot, as its card shows them, in this order:
// 1. Waiting for the trigger price, if the bot has one: `isAwaitingTrigger`.
// 2. Opening: the initial trades. A spot grid can have an opening limit, the worst price that the user accepts for them, and waits in
//    this state until the price is within it.
// 3. Trading, or paused: `isTrading`, `isPaused`.
// 4. Closing: `isClosing`.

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

/** A spot grid that was closed before its initial trades, while it waited for its opening limit. */
const hasEndedUnopened = (bot: ExchangeOrder): boolean => {
  const grid = bot.isRunning ? undefined : gridOf(bot);
  return grid?.initPrice === 0 && grid.trx_history === 0;
};

/** The bot is waiting for its trigger price, or has ended before its first trade. A bot that is opening has started. */
export const hasNeverStarted = (bot: ExchangeOrder): boolean => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
  const sides = [long, short].filter((side) => side !== undefined);
  // A hedge has started as soon as one of its two grids has.
  if (sides.length) return sides.every((side) => side.isConditionAndNotTriggered);
  if (!kindOf(bot.orderType)?.canWaitForPrice) return false;
  if (hasEndedUnopened(bot)) return true;
  // `isConditionAndNotTriggered`: the bot has a trigger price that wasn't reached. Some types of records lack the field.
  const record = getInnerOrder(bot);
  return (
    record !== undefined &&
    'isConditionAndNotTriggered' in record &&
    record.isConditionAndNotTriggered === true
  );
};

/** The bot hasn't ended, but its trigger price has not been reached. */
export const isAwaitingTrigger = (bot: ExchangeOrder): boolean => bot.isRunning && hasNeverStarted(bot);

/** False for bots that are waiting for their trigger price, opening, or paused. */
export const isTrading = (bot: ExchangeOrder): boolean =>
  bot.isRunning && bot.innerStatus === OrderInnerStatus.running && !hasNeverStarted(bot);
