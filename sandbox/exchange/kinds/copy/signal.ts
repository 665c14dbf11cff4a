// Simulates the signals that bots follow.

import { hour } from '../../../core/spans';
import type { Market } from '../../../market/market';
import type { Pair } from '../../../market/pairs';

/** The signal buys above the highest price of this period, and sells below the lowest one. */
const signalPeriods = { buy: 24 * hour, sell: 12 * hour };
/** Factor for the periods of coins whose short trends are not reliable. Perpetuals need an entry of their own. */
const periodFactors: Partial<Record<string, number>> = { SOL: 3, 'SOL.PERP': 3 };

/** The price at which the signal changes, and the time until which it is valid: the next full hour, or later with a factor. */
export const signalLevel = (market: Market, pair: Pair, isHolding: boolean, now: number) => {
  const factor = periodFactors[pair.base] ?? 1;
  const from = now - factor * (isHolding ? signalPeriods.sell : signalPeriods.buy);
  const price = market[isHolding ? 'lowest' : 'highest']({ pair, kind: 'last' }, from, now);
  return { price, until: (Math.floor(now / (factor * hour)) + 1) * factor * hour };
};

export interface Signal {
  time: number;
  price: number;
  /** `long` buys, and `stop_longing` sells. */
  type: 'long' | 'stop_longing';
}

/** Signals of a pair between two times, the oldest first. The first one always buys. */
export const signalsBetween = (market: Market, pair: Pair, from: number, to: number): Signal[] => {
  const signals: Signal[] = [];
  let time = from;
  while (time < to) {
    const isHolding = signals.at(-1)?.type === 'long';
    const { price, until } = signalLevel(market, pair, isHolding, time);
    const end = Math.min(until, to);
    // `first` passes lists with the lowest and highest price of each requested pair, here of one.
    const reachedAt = market.first([{ pair, kind: 'last' }], time, end, ([low = 0], [high = 0]) =>
      isHolding ? low <= price : high >= price,
    );
    if (reachedAt !== undefined)
      signals.push({
        time: reachedAt,
        price: market.price(pair, reachedAt),
        type: isHolding ? 'stop_longing' : 'long',
      });
    time = reachedAt ?? end;
  }
  return signals;
};
