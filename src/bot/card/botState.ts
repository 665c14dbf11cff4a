import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { getInnerOrder } from '@/bot/read/innerRecords';
import { isVelkor } from '@/market/catalogue/marketSupport';
import type { Data } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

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
export const hasNeverTraded = (bot: ExchangeOrder): boolean => {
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
export const isAwaitingTrigger = (bot: ExchangeOrder): boolean => bot.isRunning && hasNeverTraded(bot);

/** False for bots that are starting, paused, or waiting for their trigger price. */
export const isTrading = (bot: ExchangeOrder): boolean =>
  bot.isRunning && bot.innerStatus === OrderInnerStatus.running && !hasNeverTraded(bot);
