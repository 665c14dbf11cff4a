import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isRecord } from '@/network/values';
import { convertState } from '@/order/orderState';
import { type HedgeSide, hedgeSides } from './sides';

/** Whether one grid of a hedge is being closed. It counts as running until it has closed. */
export const isSideClosing = (bot: ExchangeOrder, side: HedgeSide): boolean => {
  // The raw data of the side.
  const record = botData(bot)[side];
  // `false` (no fills) only matters for cancelled orders, not for those that are being cancelled.
  return isRecord(record) && convertState(record.order_status, false) === 'canceling';
};

/** The grids of a hedge that run, without those that are being closed. */
export const activeSidesOf = (bot: ExchangeOrder): HedgeSide[] =>
  hedgeSides.filter(
    (side) => bot.exchangeGridV4FuturesHedgeGridOrder?.[side]?.isRunning && !isSideClosing(bot, side),
  );
