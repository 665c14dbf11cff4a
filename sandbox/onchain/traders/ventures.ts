import { hour } from '../../core/spans';
import type { Market } from '../../market/market';
import { random } from '../../market/noise';
import { type ChainToken, chainTokens, eth, isSuspect, priceOfToken, tokenOfCoin } from '../tokens';
import type { Trader } from './traders';

/** What is told of a trader goes back so far at least. */
export const longestMemory = 31 * 24 * hour;

/** A trader works on so many tokens at a time: each for a time of its own, one after the other. */
const desks = [14, 46, 130, 320, 700].map((hours) => hours * hour);

const dollars = new Set([tokenOfCoin('USDT'), tokenOfCoin('USDC')]);
/** What has a price, and isn't money itself or an obvious trap. */
const wanted = chainTokens.filter(
  (token) => token.follows && token !== eth && !dollars.has(token) && !isSuspect(token),
);
const isOnlyHere = ({ coin, address }: ChainToken) => coin === address;
/** What traders put their money into: tokens of the chain alone, and some that the exchange has as well. */
export const favourites = [
  ...wanted.filter(isOnlyHere),
  ...wanted.filter((token) => !isOnlyHere(token)).slice(0, 13),
];

/** One part of a venture: so much of the stake is paid, or of what is held is sold. */
interface Step {
  time: number;
  side: 'buy' | 'sell';
  share: number;
}

/** A trader buys a token in some steps, and later sells all of it. */
export interface Venture {
  id: string;
  token: ChainToken;
  stake: number;
  steps: Step[];
}

const blockTime = 12_000;
const blockOf = (time: number) => Math.ceil(time / blockTime) * blockTime;

const plan = (market: Market, trader: Trader, place: number, desk: number, count: number): Venture => {
  const length = desks[desk] ?? hour;
  const seed = 9000 + place * 50 + desk;
  const chance = (what: number) => random(seed, count * 20 + what);
  const start = count * length + random(seed, -1) * length;

  // No token is on two desks of a trader, so that each venture begins with nothing and ends with nothing.
  const choice = favourites.filter((_token, i) => (i + place) % desks.length === desk);
  const pick = (what: number) => choice[Math.floor(chance(what) ** 1.5 * choice.length)] ?? eth;
  const gainOf = (token: ChainToken) =>
    (priceOfToken(market, token, start + length * 0.8) ?? 0) /
    (priceOfToken(market, token, start + length * 0.2) ?? 1);
  // Who is known for good trades mostly chooses well: what they buy, and when.
  const isGood = trader.tag !== undefined && chance(0) < 0.7;
  const candidates = isGood ? [1, 2, 3, 4].map(pick) : [pick(1)];
  const [token = eth] = candidates.toSorted((a, b) => gainOf(b) - gainOf(a));

  const steps = (side: Step['side'], from: number, what: number) => {
    const parts = 1 + Math.floor(chance(what) * 3);
    return Array.from({ length: parts }, (_part, i): Step => {
      const tries = Array.from({ length: isGood ? 6 : 1 }, (_try, j) => {
        const at = from + (0.44 * (i + 0.9 * random(seed + 1, count * 50 + what * 3 + i * 7 + j))) / parts;
        return blockOf(start + at * length);
      });
      const priceAt = (at: number) => (priceOfToken(market, token, at) ?? 0) * (side === 'buy' ? 1 : -1);
      const time = tries.reduce((best, at) => (priceAt(at) < priceAt(best) ? at : best));
      return { time, side, share: 1 / (side === 'buy' ? parts : parts - i) };
    });
  };
  return {
    id: `${place}-${desk}-${count}`,
    token,
    stake: Math.round(trader.stake * (0.3 + 2.2 * chance(18) ** 2)),
    steps: [...steps('buy', 0.02, 5), ...steps('sell', 0.54, 10)],
  };
};

/**
 * What a trader is at, or was within memory. All hangs on the clock alone, so that it can jump. A choice that was made stays,
 * for it was made with prices in mind that can still be changed.
 */
export const createVentures = (market: Market) => {
  const made = new Map<string, Venture>();
  return (trader: Trader, place: number, now: number): Venture[] =>
    desks.flatMap((length, desk) => {
      const first = Math.floor((now - longestMemory) / length) - 1;
      const last = Math.floor(now / length);
      return Array.from({ length: last - first + 1 }, (_, i) => {
        const key = `${place}-${desk}-${first + i}`;
        const venture = made.get(key) ?? plan(market, trader, place, desk, first + i);
        made.set(key, venture);
        return venture;
      });
    });
};
