// Interface of bots, which no page uses at present. Forms check stops while typing, and sheets check those of running bots.

import { isPriceStop } from '@/base/trade/orderTypes';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';

type Stops = Pick<FuturesGridOrder, 'profit_stop_type' | 'loss_stop_type' | 'trailing' | 'stop' | 'stopHigh'>;

/**
 * Whether the price has not passed the stops of a futures grid. True if the price is unknown, and for the take-profit of grids
 * without a trend.
 */
export const tpslAvailableCheck = ({
  currentPrice: price,
  order,
  trend,
}: {
  currentPrice: number;
  order: Stops;
  trend: string;
}) => {
  const isPriceAbove = (stop: number) => stop > 0 && price > stop;
  const isPriceBelow = (stop: number) => stop > 0 && price < stop;
  const [isShort, isLong] = [trend === 'short', trend === 'long'];
  const { trailing: profit, stop: loss, stopHigh: highLoss } = order;
  const isTakeProfitPassed = (isLong && isPriceAbove(profit)) || (isShort && isPriceBelow(profit));
  const isStopLossPassed = isShort
    ? isPriceAbove(loss)
    : isPriceBelow(loss) || (!isLong && isPriceAbove(highLoss));
  return {
    tpAvailable: !price || !isPriceStop(order.profit_stop_type) || !isTakeProfitPassed,
    slAvailable: !price || !isPriceStop(order.loss_stop_type) || !isStopLossPassed,
  };
};
