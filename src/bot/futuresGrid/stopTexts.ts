import { $num, type FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { convertFuturesGrid, type FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { stopsOf } from './fieldTexts';

/** Reads the stops of any bot. Their fields are the same in all records; other bots than futures grids have one price each. */
export const stopFieldsOf = (bot: ExchangeOrder) => ({
  ...convertFuturesGrid(botData(bot), bot),
  // For a neutral grid, the stop-loss would have two prices, and the take-profit a number of trades.
  trendForUI: GridFuturesTrend.long,
});

const orZero: FormatNum = (value, options) => $num(value ?? 0, options);

const withDelay = (text: string, seconds?: number) =>
  text && seconds ? $st('grid_create_stop_after', { price: text, seconds: String(seconds) }) : text;

/** Texts for both stops, with their delays. Empty if not set. */
export const stopTexts = (grid: FuturesGridOrder) => {
  const { takeProfit, stopLoss } = stopsOf(grid, orZero);
  return {
    takeProfit: withDelay(takeProfit, grid.profitStopDelay),
    stopLoss: withDelay(stopLoss, grid.lossStopDelay),
  };
};
