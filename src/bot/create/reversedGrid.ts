import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { GridFuturesCustomType } from '@/bot/terms';

const { long, short, no_trend } = GridFuturesTrend;
const opposite = (trend: GridFuturesTrend) => (trend === long ? short : long);

/** Whether a bot has a direction that can be reversed. */
export const canReverse = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder): boolean =>
  grid !== undefined && grid.trend !== no_trend;

/**
 * The same grid in the opposite direction, for bots that pass `canReverse`. Stops and the trigger price are removed, as they
 * would be on the wrong side.
 */
export const reversedGrid = (bot: ExchangeOrder): ExchangeOrder => {
  const grid = bot.exchangeGridV4FuturesOrder;
  if (!grid) return bot;
  return {
    ...bot,
    exchangeGridV4FuturesOrder: {
      ...grid,
      // Fields ending in `ForUI` or `_for_ui` are displayed values. They are inverted for coin-margined grids.
      trend: opposite(grid.trend),
      trendForUI: opposite(grid.trendForUI),
      stop: 0,
      stopHigh: 0,
      trailing: 0,
      condition: 0,
      stop_for_ui: 0,
      stopHighForUI: 0,
      trailing_for_ui: 0,
      conditionForUI: 0,
      isConditionAndNotTriggered: false,
      // A hedging grid would open the form's tab for these, whatever its direction. Both names contain the same value.
      customType: GridFuturesCustomType.normal,
      custom_type: GridFuturesCustomType.normal,
    },
  };
};
