import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { convertCopiedStop } from '@/bot/grid/convertCopiedStop';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { convertFuturesGrid } from '@/bot/read/futuresGridRecord';
import { type GridStops, stopsOf } from './stopLevelTexts';

/**
 * Converts the stops of a published grid for a copy: amounts become fractions of the investment, as that of the copy may differ.
 * Stops of the user's own grids stay the same.
 */
export const withConvertedStops = <Grid extends GridStops>(order: ExchangeOrder, grid: Grid): Grid => {
  // The names of these fields are misleading: `trailing` is the take-profit, and `stop` the stop-loss.
  const { trailing_for_ui: takeProfitLevel, stop_for_ui: stopLossLevel } = grid;
  const { invested = Number.NaN } = totalsOf(order) ?? {};
  const takeProfit = convertCopiedStop(
    order,
    { kind: grid.profit_stop_type, level: takeProfitLevel },
    invested,
  );
  const stopLoss = convertCopiedStop(order, { kind: grid.loss_stop_type, level: stopLossLevel }, invested);
  return {
    ...grid,
    profit_stop_type: takeProfit.kind,
    trailing_for_ui: takeProfit.level,
    loss_stop_type: stopLoss.kind,
    stop_for_ui: stopLoss.level,
  };
};

/** Stops of a bot that isn't a single futures grid. The server sends them in the same fields as those of a grid. */
const stopsOfOtherBot = (bot: ExchangeOrder): GridStops => ({
  ...convertFuturesGrid(botData(bot), bot),
  // These bots have one take-profit and one stop-loss, like a long grid. A neutral grid would have two stop-losses.
  trendForUI: GridFuturesTrend.long,
});

const withDelay = (text: string, seconds?: number) =>
  text && seconds ? $st('grid_create_stop_after', { price: text, seconds: String(seconds) }) : text;

/** Texts for both stops, with their delays. Empty if not set. */
export const stopTextsOfGrid = (grid: GridStops) => {
  const { takeProfit, stopLoss } = stopsOf(grid, $num);
  return {
    takeProfit: withDelay(takeProfit, grid.profitStopDelay),
    stopLoss: withDelay(stopLoss, grid.lossStopDelay),
  };
};

/** Prices of a stop-loss. Empty if it depends on the profit. */
export const stopLossPrices = ({ loss_stop_type, stop_for_ui, stopHighForUI }: GridStops) =>
  isPriceStop(loss_stop_type) ? [stop_for_ui, stopHighForUI] : [];

/** Stops that close a whole bot, unlike those of a single grid in a hedge. For a published bot, those that its copy gets. */
export const wholeBotStops = (bot: ExchangeOrder): GridStops => {
  const stops: GridStops = bot.exchangeGridV4FuturesOrder ?? stopsOfOtherBot(bot);
  return bot.isPublished ? withConvertedStops(bot, stops) : stops;
};

/** Texts for the stops of a whole bot. */
export const stopTextsOfBot = (bot: ExchangeOrder) => stopTextsOfGrid(wholeBotStops(bot));
