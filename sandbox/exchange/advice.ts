// Simulates the exchange's suggestions for grids.

import { day } from '../core/spans';
import { type Market, roundFraction } from '../market/market';
import type { Pair } from '../market/pairs';

/** Fees of a buy and a sell together, as a fraction of the traded value. */
const feeRate = 0.001;

/**
 * Period in days and maximum number of grid lines of each suggestion, riskiest first: a short period results in a narrow range,
 * which the price leaves sooner. `risks` in `services/suggestionService` needs an entry for each.
 */
const suggestionPeriods = [
  { period: 3, maxLines: 20 },
  { period: 7, maxLines: 30 },
  { period: 30, maxLines: 50 },
];

/**
 * Estimates the trades of a grid from the average daily price range: each grid line that the price crosses in both directions is
 * one completed trade. `step`: distance of the lines as a fraction of the price. `count`: their number.
 */
const backTest = (
  market: Market,
  pair: Pair,
  now: number,
  { period, step, count }: Record<'period' | 'step' | 'count', number>,
) => {
  const dailyRanges = Array.from({ length: period }, (_, i) => {
    const [lowest, highest] = market.extremes({ pair, kind: 'last' }, now - (i + 1) * day, now - i * day);
    return Math.log(highest / lowest);
  });
  const dailyTrades = dailyRanges.reduce((sum, range) => sum + range, 0) / period / Math.log(1 + step);
  // Each trade uses one of `count` equal parts of the investment.
  return {
    dailyTrades,
    annualized: roundFraction(Math.max(0, (dailyTrades * (step - feeRate) * 365) / count)),
  };
};

/** Yearly return of an existing grid's settings with the prices of the last week. */
export const backTestGrid = (
  market: Market,
  pair: Pair,
  now: number,
  { top, bottom, row }: Record<'top' | 'bottom' | 'row', number>,
) =>
  backTest(market, pair, now, { period: 7, step: (top / bottom) ** (1 / (row - 1)) - 1, count: row })
    .annualized;

/** Suggests a grid over the recent price range of a pair. */
const adviceFor = (
  market: Market,
  pair: Pair,
  now: number,
  { period, maxLines }: (typeof suggestionPeriods)[number],
) => {
  const priceLine = { pair, kind: 'last' } as const;
  const [lowest, highest] = market.extremes(priceLine, now - period * day, now);
  const rangeMargin = (highest - lowest) / 10;
  const [low, high] = [lowest - rangeMargin, highest + rangeMargin];
  // Each completed trade must earn at least four times the fee rate.
  const count = Math.max(2, Math.min(maxLines, Math.floor(Math.log(high / low) / Math.log(1 + 4 * feeRate))));
  const step = (high / low) ** (1 / (count - 1)) - 1;
  const { dailyTrades, annualized } = backTest(market, pair, now, { period, step, count });
  return {
    high: high.toFixed(pair.decimals),
    low: low.toFixed(pair.decimals),
    grid_count: count,
    annualized,
    max_draw_down: roundFraction(1 - low / market.price(pair, now)),
    strategy_id: `${pair.symbol}-${period}`,
    daily_paired_count: Math.round(dailyTrades),
    period,
  };
};

/** Suggests grids for a pair: one for each period, the middle one as the default. */
export const gridAdviceFor = (market: Market, pair: Pair, now: number) => {
  const options = suggestionPeriods.map((suggestionPeriod) => adviceFor(market, pair, now, suggestionPeriod));
  return { ...options[1], options };
};

/** Price range of the last 24 hours, relative to the lowest price. */
export const volatilityOf = (market: Market, pair: Pair, now: number): number => {
  const [low, high] = market.extremes({ pair, kind: 'last' }, now - day, now);
  return roundFraction((high - low) / low);
};
