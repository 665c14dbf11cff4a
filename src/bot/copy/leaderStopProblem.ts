import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { type ExitMode, wouldTriggerNow } from '@/futures/exits/exit';

const { long, short, no_trend } = GridFuturesTrend;

/** Error text if the leader's stops would close a copy immediately, as it starts at the current price. */
export const leaderStopProblem = (order: ExchangeOrder, price: string | undefined): string | undefined => {
  const futures = order.exchangeGridV4FuturesOrder;
  const grid = futures ?? gridOf(order);
  if (!grid) return undefined;
  const { loss_stop_type, profit_stop_type } = futures ?? order.exchangeGridV5Order ?? {};
  // Spot grids can't be neutral: those without a trend are long.
  const trend = futures || grid.trend === short ? grid.trend : long;
  const stops: [ExitMode, isLong: boolean, level: number | undefined][] = [];
  // Stops without a type are prices. Other types refer to the profit of the copy itself.
  if (!loss_stop_type || isPriceStop(loss_stop_type))
    // The upper stop-loss of a neutral grid works like that of a short grid.
    stops.push(['sl', trend !== short, grid.stop], ['sl', false, futures?.stopHigh]);
  // The take-profit of a neutral grid is a number of trades.
  if (trend !== no_trend && (!profit_stop_type || isPriceStop(profit_stop_type)))
    stops.push(['tp', trend === long, grid.trailing]);
  const activeStops = stops.filter(([, , level]) => isPositive(level));
  if (activeStops.length && !isPositive(price)) return $st('grid_error_no_price');
  return activeStops.some(([mode, isLong, level]) => wouldTriggerNow(mode, isLong, level ?? 0, price ?? 0))
    ? $st('copy_stop_reached')
    : undefined;
};
