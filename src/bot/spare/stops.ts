// Spare: no page uses this function at present, as the forms have their own checks. It is kept for the interface of bots.

import { isPriceStop } from '@/base/trade/orderTypes';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';

type Stops = Pick<FuturesGridOrder, 'profit_stop_type' | 'loss_stop_type' | 'trailing' | 'stop' | 'stopHigh'>;

/**
 * Whether the take-profit and the stop-loss of a futures grid are still ahead of the price: a stop that the price has passed would
 * close the bot at once. Both are true if the price is unknown. The take-profit of grids without a trend isn't checked.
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
  const hasPassedStopLoss = () => {
    if (isShort) return isPriceAbove(loss);
    if (isLong) return isPriceBelow(loss);
    // Grids without a trend have a stop-loss on each side of their range.
    return isPriceBelow(loss) || isPriceAbove(highLoss);
  };
  return {
    tpAvailable: !price || !isPriceStop(order.profit_stop_type) || !isTakeProfitPassed,
    slAvailable: !price || !isPriceStop(order.loss_stop_type) || !hasPassedStopLoss(),
  };
};
