// Simulates the trades of a pair.

import { random } from './noise';
import type { Pair } from './pairs';

export interface Trade {
  id: number;
  price: number;
  amount: number;
  side: 'buy' | 'sell';
  time: number;
}

/** Average milliseconds between trades: 57,600 trades a day. */
const averageInterval = 1500;

/** Trades after `from` and up to `to`, the newest first. The same seed and time always return the same trades. */
export const tradesBetween = (
  { volume, amountDecimals }: Pair,
  seed: number,
  priceAt: (time: number) => number,
  from: number,
  to: number,
): Trade[] => {
  const trades: Trade[] = [];
  for (let id = Math.floor(to / averageInterval); id >= Math.floor(from / averageInterval); id -= 1) {
    const time = Math.floor((id + random(seed, id)) * averageInterval);
    if (time <= from || time > to) continue;
    // `volume` is that of a day. The square makes small trades more frequent than large ones.
    const amount = (volume / 57_600) * 2 * random(seed + 1, id) ** 2;
    trades.push({
      id,
      price: priceAt(time),
      amount: Number(Math.max(10 ** -amountDecimals, amount).toFixed(amountDecimals)),
      side: random(seed + 2, id) < 0.5 ? 'buy' : 'sell',
      time,
    });
  }
  return trades;
};
