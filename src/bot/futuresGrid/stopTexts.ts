import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { convertCopiedStop } from '@/bot/grid/convertCopiedStop';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { convertFuturesGrid, type FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { stopsOf } from './fieldTexts';

/**
 * Stops that a copy of a grid gets. If another user has published the grid, amounts are converted into fractions of its investment,
 * as that of the copy may differ. All other stops stay the same.
 */
export const withConvertedStops = (order: ExchangeOrder, grid: FuturesGridOrder): FuturesGridOrder => {
  // In the records of grids, `trailing…` is the level of the take-profit, and `stop…` that of the stop-loss.
  const { profit_stop_type, trailing_for_ui, loss_stop_type, stop_for_ui } = grid;
  const { invested = Number.NaN } = totalsOf(order) ?? {};
  const profit = convertCopiedStop(order, { kind: profit_stop_type, level: trailing_for_ui }, invested);
  const loss = convertCopiedStop(order, { kind: loss_stop_type, level: stop_for_ui }, invested);
  return {
    ...grid,
    profit_stop_type: profit.kind,
    trailing_for_ui: profit.level,
    loss_stop_type: loss.kind,
    stop_for_ui: loss.level,
  };
};

/** Converts the stops of any bot into those of a futures grid. The fields have the same names in all records. */
const stopFieldsOf = (bot: ExchangeOrder) => ({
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

/** Prices of a stop-loss. Empty if it depends on the profit. */
export const stopLossPrices = ({ loss_stop_type, stop_for_ui, stopHighForUI }: FuturesGridOrder) =>
  isPriceStop(loss_stop_type) ? [stop_for_ui, stopHighForUI] : [];

/**
 * Stops that close a whole bot, unlike those of a single grid in a hedge. For published bots, they are the stops that a copy gets.
 */
export const wholeBotStops = (bot: ExchangeOrder) =>
  withConvertedStops(bot, bot.exchangeGridV4FuturesOrder ?? stopFieldsOf(bot));

/** Texts for the stops of a whole bot. */
export const stopTextsOf = (bot: ExchangeOrder) => stopTexts(wholeBotStops(bot));
