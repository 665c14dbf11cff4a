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
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { defineRecord, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// A user can copy the grid bot of another user, the leader, with its settings. These include its stop-losses and take-profits. The
// price may have passed them in the meantime, so that the copy would close at once: the app then refuses to start it.

const { long, short, no_trend } = GridFuturesTrend;

/** A price at which a copy would close. */
interface ClosingPrice {
  price: number | undefined;
  /** The copy closes at this price or below it. Otherwise, it closes at this price or above it. */
  closesBelow: boolean;
}
interface Grid extends Pick<GridOrder, 'stop' | 'trailing'> {
  /** Second stop-loss of a neutral grid. */
  stopHigh?: number;
}

const readStopTypes = defineRecord(stopTypeFields);
type StopTypes = Partial<Pick<FuturesGridOrder, 'loss_stop_type' | 'profit_stop_type'>>;

/** Prices at which a grid closes. Stops without a type are prices. Other types refer to the profit of the copy itself. */
const closingPricesOfGrid = (
  { stop, stopHigh, trailing }: Grid,
  trend: GridFuturesTrend,
  { loss_stop_type, profit_stop_type }: StopTypes = {},
  { isInverted = false } = {},
): ClosingPrice[] => {
  const isNeutral = trend === no_trend;
  const closingPrices: ClosingPrice[] = [];
  if (!loss_stop_type || isPriceStop(loss_stop_type)) {
    // Neutral grids have a stop-loss on each side of their range: `stop` below it, `stopHigh` above. For coin-margined pairs it is
    // the other way round, as these are traded at 1 ÷ the displayed price.
    const isStopBelow = isNeutral ? !isInverted : trend === long;
    closingPrices.push({ price: stop, closesBelow: isStopBelow });
    closingPrices.push({ price: stopHigh, closesBelow: isInverted });
  }
  // The take-profit of a neutral grid is a number of trades. The record calls take-profits "trailing".
  if (!isNeutral && (!profit_stop_type || isPriceStop(profit_stop_type)))
    closingPrices.push({ price: trailing, closesBelow: trend !== long });
  return closingPrices;
};

/**
 * A hedge is a long and a short grid in one bot. Each grid has its own stops, and the hedge has two more, which end both grids. If
 * a stop has already ended one of the leader's grids, it still counts: a copy starts both grids, and would reach that stop at once.
 */
const closingPricesOfHedge = (hedge: HedgeGridOrder, isRunning: boolean): ClosingPrice[] => {
  const sides = [hedge.long, hedge.short].filter((side) => side !== undefined);
  const closingPrices = sides.flatMap((side) => closingPricesOfGrid(side, side.trend, side));
  const startPrice = sides.map(({ initPrice }) => initPrice).find(isPositive);
  // While the leader's hedge is running, the price hasn't reached the hedge's own stops, so they can't close a copy at once.
  // After its end, they can. Each can be above or below the price at which the hedge started, and closes a copy on that side: a
  // stop below it when the price falls, a stop above it when the price rises.
  if (isRunning || startPrice === undefined) return closingPrices;
  const hedgeStops = (['loss_stop', 'profit_stop'] as const).filter((name) =>
    isPriceStop(hedge[`${name}_type`]),
  );
  return [
    ...closingPrices,
    ...hedgeStops.map((name): ClosingPrice => {
      const price = hedge[name];
      return { price, closesBelow: price < Number(startPrice) };
    }),
  ];
};

const closingPricesOf = (order: ExchangeOrder): ClosingPrice[] => {
  const { exchangeGridV4FuturesOrder: futures, exchangeGridV4FuturesHedgeGridOrder: hedge } = order;
  if (hedge) return closingPricesOfHedge(hedge, order.isRunning);
  if (futures) {
    const isInverted = futures.mode === GridFuturesMode.coin_m;
    return closingPricesOfGrid(futures, futures.trend, futures, { isInverted });
  }
  const grid = gridOf(order);
  if (!grid) return [];
  // Spot grids can't be neutral: those without a trend are long.
  const trend = grid.trend === short ? short : long;
  // Not read from the grid's own record: newer grids can be published under an older type, whose record lacks the stop types.
  return closingPricesOfGrid(grid, trend, readStopTypes(botData(order)));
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
  const stops = closingPricesOf(order).filter((stop) => isPositive(stop.price));
  if (stops.length && !isPositive(price)) return $st('grid_error_no_price');
  const isReached = stops.some((stop) => {
    const current = new SafeDecimal(price ?? 0);
    const limit = stop.price ?? 0;
    return stop.closesBelow ? current.lessThanOrEqualTo(limit) : current.greaterThanOrEqualTo(limit);
  });
  return isReached ? $st('copy_stop_reached') : undefined;
};
