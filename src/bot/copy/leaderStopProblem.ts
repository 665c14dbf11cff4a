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
//
// Coin-margined grids trade at 1 ÷ the displayed price. All prices here are traded ones, and so is the direction of a grid: if a
// coin-margined grid is displayed as long, it is short here.

const { long, short, no_trend } = GridFuturesTrend;

/** A price at which a copy would close. */
interface ClosingPrice {
  /** Undefined or 0 if the grid has no such stop. */
  price: number | undefined;
  /** The copy closes at this price or below it. Otherwise, it closes at this price or above it. */
  closesBelow: boolean;
}
interface Grid extends Pick<GridOrder, 'stop' | 'trailing'> {
  /** Second stop-loss of a neutral grid, the upper one as displayed. */
  stopHigh?: number;
}

const readStopTypes = defineRecord(stopTypeFields);
type StopTypes = Partial<Pick<FuturesGridOrder, 'loss_stop_type' | 'profit_stop_type'>>;

/** Whether a grid closes when the price falls to `stop`, its stop-loss. Otherwise, it closes when the price rises to it. */
const isStopBelow = (trend: GridFuturesTrend, isCoinMargined: boolean): boolean => {
  if (trend !== no_trend) return trend === long;
  // Neutral grids have a stop-loss on each side of their range. `stop` is the lower one as displayed: for coin-margined grids, its
  // traded price is the higher one.
  return !isCoinMargined;
};

/** Prices at which a grid closes. Stops without a type are prices. Other types refer to the profit of the copy itself. */
const closingPricesOfGrid = (
  { stop, stopHigh, trailing }: Grid,
  trend: GridFuturesTrend,
  { loss_stop_type, profit_stop_type }: StopTypes = {},
  { isCoinMargined = false } = {},
): ClosingPrice[] => {
  const closingPrices: ClosingPrice[] = [];
  if (!loss_stop_type || isPriceStop(loss_stop_type)) {
    closingPrices.push({ price: stop, closesBelow: isStopBelow(trend, isCoinMargined) });
    // The opposite of `stop`. Only neutral grids have it.
    closingPrices.push({ price: stopHigh, closesBelow: isCoinMargined });
  }
  // The take-profit of a neutral grid is a number of trades. The record calls take-profits "trailing".
  if (trend !== no_trend && (!profit_stop_type || isPriceStop(profit_stop_type)))
    closingPrices.push({ price: trailing, closesBelow: trend !== long });
  return closingPrices;
};

/**
 * Prices at which both grids of a hedge close. The record doesn't contain their direction, so it is derived from the start price: a
 * stop below it closes a copy when the price falls, a stop above it when the price rises.
 */
const commonStopsOf = (hedge: HedgeGridOrder, startPrice: number): ClosingPrice[] =>
  (['loss_stop', 'profit_stop'] as const)
    .filter((name) => isPriceStop(hedge[`${name}_type`]))
    .map((name) => ({ price: hedge[name], closesBelow: hedge[name] < startPrice }));

/**
 * A hedge is a long and a short grid in one bot. Each grid has its own stops, and the hedge has two more, which end both grids. If
 * a stop has already ended one of the leader's grids, it still counts: a copy starts both grids, and would reach that stop at once.
 */
const closingPricesOfHedge = (hedge: HedgeGridOrder, isRunning: boolean): ClosingPrice[] => {
  const sides = [hedge.long, hedge.short].filter((side) => side !== undefined);
  const closingPrices = sides.flatMap((side) => closingPricesOfGrid(side, side.trend, side));
  const startPrice = sides.map(({ initPrice }) => initPrice).find(isPositive);
  if (startPrice === undefined) return closingPrices;
  // The price hasn't reached the common stops of a running hedge, or it would have closed. Their derived direction could be wrong, as
  // the leader can change them after the start.
  if (isRunning) return closingPrices;
  return [...closingPrices, ...commonStopsOf(hedge, Number(startPrice))];
};

const closingPricesOf = (order: ExchangeOrder): ClosingPrice[] => {
  const { exchangeGridV4FuturesOrder: futures, exchangeGridV4FuturesHedgeGridOrder: hedge } = order;
  if (hedge) return closingPricesOfHedge(hedge, order.isRunning);
  if (futures) {
    const isCoinMargined = futures.mode === GridFuturesMode.coin_m;
    return closingPricesOfGrid(futures, futures.trend, futures, { isCoinMargined });
  }
  const grid = gridOf(order);
  if (!grid) return [];
  // Spot grids can't be neutral: those without a trend are long.
  const trend = grid.trend === short ? short : long;
  // Not read from the grid's own record: newer grids can be published under an older type, whose record lacks the stop types.
  return closingPricesOfGrid(grid, trend, readStopTypes(botData(order)));
};

/**
 * Whether a stop-loss secures a part of the leader's profit. Its level is then a positive profit instead of a loss, and closes a new
 * copy at once, as that has no profit yet.
 */
const securesProfit = (order: ExchangeOrder): boolean => {
  const data = botData(order);
  // `long` and `short` are the grids of a hedge.
  const stopLosses = [data, data.long, data.short]
    .map(toRecordOrEmpty)
    .flatMap(({ loss_stop, loss_stop_type }) =>
      isProfitStop(loss_stop_type) ? toOptionalText(loss_stop) : [],
    );
  return [percentStopsOf(order)?.stopLoss, ...stopLosses].some((level) => isPositive(level));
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
