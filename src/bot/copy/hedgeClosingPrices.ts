import { isPriceStop } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import type { HedgeGridOrder } from '@/bot/read/hedgeGridRecord';
import { type ClosingPrice, closingPricesOfGrid } from './gridClosingPrices';

/**
 * Prices at which both grids of a hedge close. The record doesn't contain their direction, so it is derived from the start price: a
 * stop below it closes a copy when the price falls, a stop above it when the price rises.
 */
const commonStopsOf = (hedge: HedgeGridOrder, startPrice: number): ClosingPrice[] =>
  (['loss_stop', 'profit_stop'] as const)
    .filter((name) => isPriceStop(hedge[`${name}_type`]))
    .map((name) => ({ after: hedge[name] < startPrice ? 'fall' : 'rise', price: hedge[name] }));

/**
 * A hedge is a long and a short grid in one bot. Each grid has its own stops, and the hedge has two more, which end both grids. If
 * a stop has already ended one of the leader's grids, it still counts: a copy starts both grids, and would reach that stop at once.
 */
export const closingPricesOfHedge = (hedge: HedgeGridOrder, isRunning: boolean): ClosingPrice[] => {
  const sides = [hedge.long, hedge.short].filter((side) => side !== undefined);
  const closingPrices = sides.flatMap((side) => closingPricesOfGrid(side, side.trend, side));
  // The price hasn't reached the common stops of a running hedge, or it would have closed. Their derived direction could be wrong, as
  // the leader can change them after the start.
  if (isRunning) return closingPrices;
  const startPrice = sides.map(({ initPrice }) => initPrice).find(isPositive);
  if (startPrice === undefined) return closingPrices;
  return [...closingPrices, ...commonStopsOf(hedge, Number(startPrice))];
};
