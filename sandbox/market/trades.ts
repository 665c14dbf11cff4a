import { random } from './noise';
import type { Pair } from './pairs';

export interface Trade {
  id: number;
  price: number;
  amount: number;
  side: 'buy' | 'sell';
  time: number;
}

/** One trade in about a second and a half; each second always has the same. */
const spacing = 1500;

/** The trades after one time and up to another, the newest first. */
export const tradesBetween = (
  { volume, amountDecimals }: Pair,
  seed: number,
  priceAt: (time: number) => number,
  from: number,
  to: number,
): Trade[] => {
  const trades: Trade[] = [];
  for (let id = Math.floor(to / spacing); id >= Math.floor(from / spacing); id -= 1) {
    const time = Math.floor((id + random(seed, id)) * spacing);
    if (time <= from || time > to) continue;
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
