import { hour } from '../../../core/spans';
import type { Market } from '../../../market/market';
import type { Pair } from '../../../market/pairs';

/** Bought above the highest price of so long, sold below the lowest. */
const span = { buy: 24 * hour, sell: 12 * hour };
/** By what these spans are multiplied for coins whose short turns mean little. */
const paces: Partial<Record<string, number>> = { SOL: 3, 'SOL.PERP': 3 };

/** At which price the signal changes, and until when that holds: it moves with the hours. */
export const signalLevel = (market: Market, pair: Pair, isHolding: boolean, now: number) => {
  const pace = paces[pair.base] ?? 1;
  const from = now - pace * (isHolding ? span.sell : span.buy);
  const price = market[isHolding ? 'lowest' : 'highest']({ pair, kind: 'last' }, from, now);
  return { price, until: (Math.floor(now / (pace * hour)) + 1) * pace * hour };
};

export interface Signal {
  time: number;
  price: number;
  type: 'long' | 'stop_longing';
}

/** All that the signal of a pair has said between two times, the oldest first. */
export const signalsBetween = (market: Market, pair: Pair, from: number, to: number): Signal[] => {
  const signals: Signal[] = [];
  let time = from;
  while (time < to) {
    const isHolding = signals.at(-1)?.type === 'long';
    const { price, until } = signalLevel(market, pair, isHolding, time);
    const end = Math.min(until, to);
    const found = market.first([{ pair, kind: 'last' }], time, end, ([low = 0], [high = 0]) =>
      isHolding ? low <= price : high >= price,
    );
    if (found !== undefined)
      signals.push({
        time: found,
        price: market.price(pair, found),
        type: isHolding ? 'stop_longing' : 'long',
      });
    time = found ?? end;
  }
  return signals;
};
