import { GridFuturesTrend, isPriceStop, type ReceivedStopType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { CateType, GridFuturesCustomType } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

const { long, short, no_trend } = GridFuturesTrend;
const opposite = (trend: GridFuturesTrend) => (trend === long ? short : long);

/** Whether a bot has a direction that can be reversed. */
export const canReverse = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder): boolean =>
  grid !== undefined && grid.trend !== no_trend;

/**
 * Returns a function that moves a price to the other side of a grid's range, at the same relative distance: the stop-loss below a
 * long grid becomes one above a short grid. 0 stands for no price. All prices are displayed ones.
 */
const priceMirror =
  ({ lowForUI, highForUI, symbolForUI }: FuturesGridOrder) =>
  (price: number | string): string | number =>
    Number(price) > 0
      ? new SafeDecimal(lowForUI)
          .times(highForUI)
          .div(price)
          .toDecimalPlaces(symbolForUI?.precision ?? 2)
          .toFixed()
      : 0;

/**
 * The same grid in the opposite direction, for bots that pass `canReverse`. The form for a new bot starts with its settings.
 *
 * Records contain each price twice: as traded, and as displayed, in a field ending in `ForUI` or `_for_ui`. These differ for
 * coin-margined grids. The form only reads the displayed stops, so these are mirrored, and the traded ones removed.
 */
export const reversedGrid = (bot: ExchangeOrder): ExchangeOrder => {
  const grid = bot.exchangeGridV4FuturesOrder;
  if (!grid) return bot;
  const mirrored = priceMirror(grid);
  /** Stops by profit are the same in both directions. */
  const stopLevel = (level: string | number, type: ReceivedStopType) =>
    isPriceStop(type) ? mirrored(level) : level;
  return {
    ...bot,
    exchangeGridV4FuturesOrder: {
      ...grid,
      trend: opposite(grid.trend),
      trendForUI: opposite(grid.trendForUI),
      stop_for_ui: stopLevel(grid.stop_for_ui, grid.loss_stop_type),
      loss_stop_limit_price_for_ui: mirrored(grid.loss_stop_limit_price_for_ui),
      // The take-profit, despite the name.
      trailing_for_ui: stopLevel(grid.trailing_for_ui, grid.profit_stop_type),
      profit_stop_limit_price_for_ui: mirrored(grid.profit_stop_limit_price_for_ui),
      stop: 0,
      trailing: 0,
      // Only neutral grids have an upper stop-loss, and these have no opposite.
      stopHigh: 0,
      stopHighForUI: 0,
      // Without a trigger price, the new bot can start at once.
      condition: 0,
      conditionForUI: 0,
      isConditionAndNotTriggered: false,
      // A hedged grid becomes a regular one, or the form would open its tab for hedged grids. Both fields mean the same.
      customType: GridFuturesCustomType.normal,
      custom_type: GridFuturesCustomType.normal,
      // For a full hedge, the form would select a suggestion instead of this range, with another leverage.
      cate_type: grid.cate_type === CateType.FULLY_HEDGING ? '' : grid.cate_type,
    },
  };
};
