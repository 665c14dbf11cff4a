// Simulates the market signals that start a martingale round.

import type { Market } from '../../../market/market';
import type { Pair } from '../../../market/pairs';

const candleCount = 14;
/** 15 minutes in milliseconds. */
const candleDuration = 900_000;
/** RSI below which a coin counts as oversold. */
const oversoldLevel = 30;

/** RSI of the last 15-minute candles: price increases relative to all price changes, in percent. 50 without price changes. */
const rsiOf = (market: Market, pair: Pair, now: number): number => {
  // One more: the current candle, which is incomplete, also counts.
  const from = now - (candleCount + 1) * candleDuration;
  const changes = market.candles(pair, '15m', from, now, now).map(({ open, close }) => close - open);
  const increases = changes.reduce((sum, change) => sum + Math.max(0, change), 0);
  const allChanges = changes.reduce((sum, change) => sum + Math.abs(change), 0);
  return allChanges ? (100 * increases) / allChanges : 50;
};
export const isOversold = (market: Market, pair: Pair, now: number) =>
  rsiOf(market, pair, now) < oversoldLevel;

/** Start of the next 15-minute candle. */
export const nextQuarter = (now: number) => (Math.floor(now / candleDuration) + 1) * candleDuration;

/** Market signals that can start a round of a martingale bot. */
export const roundSignals = [
  {
    signal_type: 'rsi_15m',
    lang: {
      name: 'Oversold (RSI)',
      description: `Begins once the RSI of 15 minutes is below ${oversoldLevel}: the price has fallen fast.`,
    },
  },
];
