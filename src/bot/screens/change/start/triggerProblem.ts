import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { checkNoTrendTpslForRunningOrder } from '@/bot/grid/neutralStopChecks';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/stopPriceChecks';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';

type GridWithStops = Pick<
  FuturesGridOrder,
  | 'trendForUI'
  | 'highForUI'
  | 'lowForUI'
  | 'profit_stop_type'
  | 'trailing_for_ui'
  | 'loss_stop_type'
  | 'stop_for_ui'
  | 'stopHighForUI'
>;

/** Returns an error text if the trigger price is beyond one of the stops, so that the grid would end immediately. */
export const getEditTriggerPriceTpslErrorMsg = (
  triggerPrice: string,
  grid: GridWithStops,
): string | undefined => {
  const trend = grid.trendForUI;
  const stopLoss = isPriceStop(grid.loss_stop_type) ? grid.stop_for_ui : undefined;
  // Neutral grids have a lower and an upper stop-loss. Their take-profit is a number of trades, which no price can reach.
  const stopProblem =
    trend === GridFuturesTrend.no_trend
      ? checkNoTrendTpslForRunningOrder({
          trend,
          currentPrice: triggerPrice,
          top: grid.highForUI,
          bottom: grid.lowForUI,
          stopLost: stopLoss,
          stopLostHigh: isPriceStop(grid.loss_stop_type) ? grid.stopHighForUI : undefined,
        })
      : checkTakeProfitAndStopLostForRunningOrder({
          trend,
          currentPrice: triggerPrice,
          // Despite its name, this is the take-profit price.
          takeProfit: isPriceStop(grid.profit_stop_type) ? grid.trailing_for_ui : undefined,
          stopLoss,
        });
  // The error texts of these checks are about the current price, not the trigger price.
  return stopProblem && $st('running_ends_at_once');
};
