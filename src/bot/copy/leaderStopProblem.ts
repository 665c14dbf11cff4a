import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { percentStopsOf } from '@/bot/change/stops/percentStops';
import { isProfitStop } from '@/bot/grid/stopKinds';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { gridOf } from '@/bot/read/gridOf';
import type { HedgeGridOrder } from '@/bot/read/hedgeGridRecord';
import { type GridOrder, stopTypeFields } from '@/bot/read/spotGridRecord';
import { type ExitMode } from '@/futures/exits/exit';
import { wouldTriggerNow } from '@/futures/exits/exitProblems';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { defineRecord, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';

const { long, short, no_trend } = GridFuturesTrend;

type PriceStop = [mode: ExitMode, isLong: boolean, level: number | undefined];
interface Grid extends Pick<GridOrder, 'stop' | 'trailing'> {
  stopHigh?: number;
}

const readStopTypes = defineRecord(stopTypeFields);
type StopTypes = Partial<Pick<FuturesGridOrder, 'loss_stop_type' | 'profit_stop_type'>>;

/** Stops of a grid. Those without a type are prices. Other types refer to the profit of the copy itself. */
const gridStops = (
  { stop, stopHigh, trailing }: Grid,
  trend: GridFuturesTrend,
  { loss_stop_type, profit_stop_type }: StopTypes = {},
  isInverted = false,
): PriceStop[] => [
  ...(!loss_stop_type || isPriceStop(loss_stop_type)
    ? ([
        // Neutral grids have a lower and an upper stop-loss. These names refer to displayed prices, which coin-margined pairs
        // invert.
        ['sl', trend === no_trend ? !isInverted : trend === long, stop],
        ['sl', isInverted, stopHigh],
      ] satisfies PriceStop[])
    : []),
  // The take-profit of a neutral grid is a number of trades.
  ...(trend !== no_trend && (!profit_stop_type || isPriceStop(profit_stop_type))
    ? ([['tp', trend === long, trailing]] satisfies PriceStop[])
    : []),
];

/**
 * Stops of both grids of a hedge, which a copy starts anew even if a stop has ended one of the leader's, and of the whole hedge.
 */
const hedgeStops = (hedge: HedgeGridOrder, isRunning: boolean): PriceStop[] => {
  const sides = [hedge.long, hedge.short].filter((side) => side !== undefined);
  const startPrice = sides.map(({ initPrice }) => initPrice).find(isPositive);
  // Stops of the whole hedge can be on either side of the price. While it runs, none of them was reached.
  const wholeStops = isRunning || startPrice === undefined ? [] : (['loss_stop', 'profit_stop'] as const);
  return [
    ...sides.flatMap((side) => gridStops(side, side.trend, side)),
    ...wholeStops
      .filter((name) => isPriceStop(hedge[`${name}_type`]))
      .map((name): PriceStop => ['sl', hedge[name] < Number(startPrice), hedge[name]]),
  ];
};

const stopsOf = (order: ExchangeOrder): PriceStop[] => {
  const { exchangeGridV4FuturesOrder: futures, exchangeGridV4FuturesHedgeGridOrder: hedge } = order;
  if (hedge) return hedgeStops(hedge, order.isRunning);
  if (futures) return gridStops(futures, futures.trend, futures, futures.mode === GridFuturesMode.coin_m);
  const grid = gridOf(order);
  // Spot grids can't be neutral: those without a trend are long.
  if (!grid) return [];
  // Not read from the grid's own record: newer grids can be published under an older type, whose record lacks the stop types.
  return gridStops(grid, grid.trend === short ? short : long, readStopTypes(botData(order)));
};

/** Whether a stop-loss secures a part of the leader's profit. A new copy has no profit yet. */
const securesProfit = (order: ExchangeOrder): boolean => {
  const data = botData(order);
  // `long` and `short` are the grids of a hedge.
  const profitStops = [data, data.long, data.short]
    .map(toRecordOrEmpty)
    .flatMap(({ loss_stop, loss_stop_type }) =>
      isProfitStop(loss_stop_type) ? toOptionalText(loss_stop) : [],
    );
  return [percentStopsOf(order)?.stopLoss, ...profitStops].some((level) => isPositive(level));
};

/** Error text if the leader's stops would close a copy immediately, as it starts at the current price and without a profit. */
export const leaderStopProblem = (order: ExchangeOrder, price: string | undefined): string | undefined => {
  if (securesProfit(order)) return $st('copy_stop_reached');
  const stops = stopsOf(order).filter(([, , level]) => isPositive(level));
  if (stops.length && !isPositive(price)) return $st('grid_error_no_price');
  return stops.some(([mode, isLong, level]) => wouldTriggerNow(mode, isLong, level ?? 0, price ?? 0))
    ? $st('copy_stop_reached')
    : undefined;
};
