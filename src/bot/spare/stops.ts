// Spare: part of this area's interface, but no page uses it at present. Forms have their own checks.

import { isPriceStop } from '@/base/trade/orderTypes';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';

type Stops = Pick<FuturesGridOrder, 'profit_stop_type' | 'loss_stop_type' | 'trailing' | 'stop' | 'stopHigh'>;

/**
 * Whether the take-profit and the stop-loss of a futures grid are still ahead of the price: a stop that the price has passed would
 * close the bot at once. Both are true if the price is unknown.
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
  // Despite its name, `trailing` is the take-profit, which doesn't follow the price.
  const { trailing: takeProfit, stop: stopLoss, stopHigh: upperStopLoss } = order;
  const hasPassedTakeProfit = () => {
    if (isShort) return isPriceBelow(takeProfit);
    if (isLong) return isPriceAbove(takeProfit);
    // For grids without a trend, the take-profit is a number of trades instead of a price.
    return false;
  };
  const hasPassedStopLoss = () => {
    if (isShort) return isPriceAbove(stopLoss);
    if (isLong) return isPriceBelow(stopLoss);
    // Grids without a trend have a stop-loss on each side of their range.
    return isPriceBelow(stopLoss) || isPriceAbove(upperStopLoss);
  };
  return {
    tpAvailable: !price || !isPriceStop(order.profit_stop_type) || !hasPassedTakeProfit(),
    slAvailable: !price || !isPriceStop(order.loss_stop_type) || !hasPassedStopLoss(),
  };
};
