import { $num, type WriteNumber } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/life';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { convertFuturesGrid, type FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { stopsOf } from './fieldTexts';

/** Stops have the same fields in all records; outside of futures grids there is one price for each. */
export const wholeOf = (bot: ExchangeOrder) => ({
  ...convertFuturesGrid(botData(bot), bot),
  trendForUI: GridFuturesTrend.long,
});

const orZero: WriteNumber = (value, options) => $num(value ?? 0, options);

const lasting = (text: string, seconds?: number) =>
  text && seconds ? $st('grid_create_stop_after', { price: text, seconds: String(seconds) }) : text;

/** By what a bot ends, and how long that has to last; empty where nothing is set. */
export const stopTexts = (grid: FuturesGridOrder) => {
  const { takeProfit, stopLoss } = stopsOf(grid, orZero);
  return {
    takeProfit: lasting(takeProfit, grid.profitStopDelay),
    stopLoss: lasting(stopLoss, grid.lossStopDelay),
  };
};
