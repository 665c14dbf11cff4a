import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { convertFuturesGrid, type FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { stopsOf } from './fieldTexts';

/** Converts the stops of any bot into those of a futures grid, for `stopTexts`. The fields have the same names in all records. */
export const stopFieldsOf = (bot: ExchangeOrder) => ({
  ...convertFuturesGrid(botData(bot), bot),
  // Only neutral futures grids have two stop-loss prices, and a number of trades as take-profit. "long" selects one price each.
  trendForUI: GridFuturesTrend.long,
});

const withDelay = (text: string, seconds?: number) =>
  text && seconds ? $st('grid_create_stop_after', { price: text, seconds: String(seconds) }) : text;

/** Texts for both stops, with their delays. Empty if not set. */
export const stopTexts = (grid: FuturesGridOrder) => {
  const { takeProfit, stopLoss } = stopsOf(grid, $num);
  return {
    takeProfit: withDelay(takeProfit, grid.profitStopDelay),
    stopLoss: withDelay(stopLoss, grid.lossStopDelay),
  };
};
