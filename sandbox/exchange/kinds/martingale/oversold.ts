import type { Market } from '../../../market/market';
import type { Pair } from '../../../market/pairs';

const span = 14;
const quarter = 900_000;
/** Once an RSI is so low, a rebound is thought to be near. */
const level = 30;

/** The RSI of the last quarters of an hour: the part that the rises have in all movement. */
const rsiOf = (market: Market, pair: Pair, now: number): number => {
  const from = now - (span + 1) * quarter;
  const moves = market.candles(pair, '15m', from, now, now).map(({ open, close }) => close - open);
  const rises = moves.reduce((sum, move) => sum + Math.max(0, move), 0);
  const all = moves.reduce((sum, move) => sum + Math.abs(move), 0);
  return all ? (100 * rises) / all : 50;
};
export const isOversold = (market: Market, pair: Pair, now: number) => rsiOf(market, pair, now) < level;

export const nextQuarter = (now: number) => (Math.floor(now / quarter) + 1) * quarter;

/** Signals of the market with which a martingale can begin its rounds. */
export const roundSignals = [
  {
    signal_type: 'rsi_15m',
    lang: {
      name: 'Oversold (RSI)',
      description: `Begins once the RSI of 15 minutes is below ${level}: the price has fallen fast.`,
    },
  },
];
