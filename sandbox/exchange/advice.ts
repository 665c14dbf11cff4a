import { day } from '../core/spans';
import { fraction, type Market } from '../market/market';
import type { Pair } from '../market/pairs';

/** What a turn between two lines costs. */
const fees = 0.001;

/** How far back each suggestion looks, the calmest last. */
const spans = [
  { period: 3, lines: 20 },
  { period: 7, lines: 30 },
  { period: 30, lines: 50 },
];

/**
 * A grid over the latest highs and lows of a pair. What it might earn follows from how far the price has gone on an average
 * day: each line that it crosses there and back is one turn.
 */
const adviceFor = (market: Market, pair: Pair, now: number, { period, lines }: (typeof spans)[number]) => {
  const line = { pair, kind: 'last' } as const;
  const [lowest, highest] = market.extremes(line, now - period * day, now);
  const room = (highest - lowest) / 10;
  const [low, high] = [lowest - room, highest + room];
  // A turn must earn a few times its fees.
  const count = Math.max(2, Math.min(lines, Math.floor(Math.log(high / low) / Math.log(1 + 4 * fees))));
  const step = (high / low) ** (1 / (count - 1)) - 1;
  const ways = Array.from({ length: period }, (_, i) => {
    const [least, most] = market.extremes(line, now - (i + 1) * day, now - i * day);
    return Math.log(most / least);
  });
  const turns = ways.reduce((sum, way) => sum + way, 0) / period / Math.log(1 + step);
  return {
    high: high.toFixed(pair.decimals),
    low: low.toFixed(pair.decimals),
    grid_count: count,
    annualized: fraction(Math.max(0, (turns * (step - fees) * 365) / count)),
    max_draw_down: fraction(1 - low / market.price(pair, now)),
    strategy_id: `${pair.symbol}-${period}`,
    daily_paired_count: Math.round(turns),
    period,
  };
};

/** What the exchange suggests for a grid on a pair: a range for each span of time, and the middle one first of all. */
export const gridAdviceFor = (market: Market, pair: Pair, now: number) => {
  const options = spans.map((span) => adviceFor(market, pair, now, span));
  return { ...options[1], options };
};

/** By how much the price of a pair has moved within a day. */
export const volatilityOf = (market: Market, pair: Pair, now: number): number => {
  const [low, high] = market.extremes({ pair, kind: 'last' }, now - day, now);
  return fraction((high - low) / low);
};
