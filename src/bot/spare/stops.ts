import { isPriceStop } from '@/base/trade/orderTypes';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';

// Spare: forms check stops as they are typed, and running bots as they are changed.

type Stops = Pick<FuturesGridOrder, 'profit_stop_type' | 'loss_stop_type' | 'trailing' | 'stop' | 'stopHigh'>;

/** Whether a futures grid's stops still lie ahead of the price. Where that isn't known, they do. */
export const tpslAvailableCheck = ({
  currentPrice: price,
  order,
  trend,
}: {
  currentPrice: number;
  order: Stops;
  trend: string;
}) => {
  const isAbove = (stop: number) => stop > 0 && price > stop;
  const isBelow = (stop: number) => stop > 0 && price < stop;
  const [isShort, isLong] = [trend === 'short', trend === 'long'];
  const { trailing: profit, stop: loss, stopHigh: highLoss } = order;
  const hasTaken = (isLong && isAbove(profit)) || (isShort && isBelow(profit));
  const hasLost = isShort ? isAbove(loss) : isBelow(loss) || (!isLong && isAbove(highLoss));
  return {
    tpAvailable: !price || !isPriceStop(order.profit_stop_type) || !hasTaken,
    slAvailable: !price || !isPriceStop(order.loss_stop_type) || !hasLost,
  };
};
