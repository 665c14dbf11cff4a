import { isPriceStop } from '@/base/trade/orderTypes';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';

// Currently unused: forms check stops while typing, and sheets check those of running bots.

type Stops = Pick<FuturesGridOrder, 'profit_stop_type' | 'loss_stop_type' | 'trailing' | 'stop' | 'stopHigh'>;

/** Whether the price has not passed the stops of a futures grid. True if the price is unknown. */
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
  const isTakeProfitPassed = (isLong && isAbove(profit)) || (isShort && isBelow(profit));
  const isStopLossPassed = isShort ? isAbove(loss) : isBelow(loss) || (!isLong && isAbove(highLoss));
  return {
    tpAvailable: !price || !isPriceStop(order.profit_stop_type) || !isTakeProfitPassed,
    slAvailable: !price || !isPriceStop(order.loss_stop_type) || !isStopLossPassed,
  };
};
