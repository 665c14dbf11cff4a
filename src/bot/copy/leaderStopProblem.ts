import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { type ExitMode, wouldTriggerNow } from '@/futures/exits/exit';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';

const { long, short, no_trend } = GridFuturesTrend;

/** Error text if the leader's stops would close a copy immediately, as it starts at the current price. */
export const leaderStopProblem = (order: ExchangeOrder, price: string | undefined): string | undefined => {
  const futures = order.exchangeGridV4FuturesOrder;
  const grid = futures ?? gridOf(order);
  if (!grid) return undefined;
  const { loss_stop_type, profit_stop_type } = futures ?? order.exchangeGridV5Order ?? {};
  // Spot grids can't be neutral: those without a trend are long.
  const trend = futures || grid.trend === short ? grid.trend : long;
  // Neutral grids have a lower and an upper stop-loss. These names refer to displayed prices, which coin-margined pairs invert.
  const isInverted = futures?.mode === GridFuturesMode.coin_m;
  const stops: [ExitMode, isLong: boolean, level: number | undefined][] = [];
  // Stops without a type are prices. Other types refer to the profit of the copy itself.
  if (!loss_stop_type || isPriceStop(loss_stop_type))
    stops.push(
      ['sl', trend === no_trend ? !isInverted : trend === long, grid.stop],
      ['sl', isInverted, futures?.stopHigh],
    );
  // The take-profit of a neutral grid is a number of trades.
  if (trend !== no_trend && (!profit_stop_type || isPriceStop(profit_stop_type)))
    stops.push(['tp', trend === long, grid.trailing]);
  const activeStops = stops.filter(([, , level]) => isPositive(level));
  if (activeStops.length && !isPositive(price)) return $st('grid_error_no_price');
  return activeStops.some(([mode, isLong, level]) => wouldTriggerNow(mode, isLong, level ?? 0, price ?? 0))
    ? $st('copy_stop_reached')
    : undefined;
};
