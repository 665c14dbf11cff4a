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
 * The same grid in the opposite direction, for bots that pass `canReverse`. Its stops are mirrored. The trigger price is removed, so
 * that the new bot can start at once.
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
      // Fields ending in `ForUI` or `_for_ui` are displayed values, which the form uses. They are inverted for coin-margined grids.
      trend: opposite(grid.trend),
      trendForUI: opposite(grid.trendForUI),
      stop: 0,
      stopHigh: 0,
      trailing: 0,
      condition: 0,
      stop_for_ui: stopLevel(grid.stop_for_ui, grid.loss_stop_type),
      stopHighForUI: 0,
      trailing_for_ui: stopLevel(grid.trailing_for_ui, grid.profit_stop_type),
      loss_stop_limit_price_for_ui: mirrored(grid.loss_stop_limit_price_for_ui),
      profit_stop_limit_price_for_ui: mirrored(grid.profit_stop_limit_price_for_ui),
      conditionForUI: 0,
      isConditionAndNotTriggered: false,
      // A hedging grid would open the form's tab for these, whatever its direction. Both names contain the same value.
      customType: GridFuturesCustomType.normal,
      custom_type: GridFuturesCustomType.normal,
      // For a full hedge, the form would select a suggestion instead of this range, with another leverage.
      cate_type: grid.cate_type === CateType.FULLY_HEDGING ? '' : grid.cate_type,
    },
  };
};
