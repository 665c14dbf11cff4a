import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { convertCopiedStop } from '@/bot/grid/convertCopiedStop';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { convertFuturesGrid, type FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { stopsOf } from './stopLevelTexts';

/**
 * Converts the stops of a published grid for a copy: amounts become fractions of the investment, as that of the copy may differ.
 * Stops of the user's own grids stay the same.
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

/** Reads the stops of any other bot in the form of a futures grid. The fields have the same names in all records. */
const stopsOfOtherBot = (bot: ExchangeOrder): FuturesGridOrder => ({
  ...convertFuturesGrid(botData(bot), bot),
  // Other bots have one price for each stop, whatever their trend. So has a long futures grid, but not a neutral one.
  trendForUI: GridFuturesTrend.long,
});

const withDelay = (text: string, seconds?: number) =>
  text && seconds ? $st('grid_create_stop_after', { price: text, seconds: String(seconds) }) : text;

/** Texts for both stops, with their delays. Empty if not set. */
export const stopTextsOfGrid = (grid: FuturesGridOrder) => {
  const { takeProfit, stopLoss } = stopsOf(grid, $num);
  return {
    takeProfit: withDelay(takeProfit, grid.profitStopDelay),
    stopLoss: withDelay(stopLoss, grid.lossStopDelay),
  };
};

/** Prices of a stop-loss. Empty if it depends on the profit. */
export const stopLossPrices = ({ loss_stop_type, stop_for_ui, stopHighForUI }: FuturesGridOrder) =>
  isPriceStop(loss_stop_type) ? [stop_for_ui, stopHighForUI] : [];

/** Stops that close a whole bot, unlike those of a single grid in a hedge. For a published bot, those that its copy gets. */
export const wholeBotStops = (bot: ExchangeOrder): FuturesGridOrder => {
  const grid = bot.exchangeGridV4FuturesOrder ?? stopsOfOtherBot(bot);
  return bot.isPublished ? withConvertedStops(bot, grid) : grid;
};

/** Texts for the stops of a whole bot. */
export const stopTextsOfBot = (bot: ExchangeOrder) => stopTextsOfGrid(wholeBotStops(bot));
