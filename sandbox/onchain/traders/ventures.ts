// Simulates how on-chain traders buy and sell tokens.

import { hour } from '../../core/spans';
import type { Market } from '../../market/market';
import { random } from '../../market/noise';
import { type ChainToken, chainTokens, eth, isSuspect, priceOfToken, tokenOfCoin } from '../tokens';
import type { Trader } from './traders';

/** Minimum duration of the available trading history. */
export const minHistoryDuration = 31 * 24 * hour;

/** Each trader has five ventures at a time, one of each duration. When one ends, the next of the same duration starts. */
const durations = [14, 46, 130, 320, 700].map((hours) => hours * hour);

const stablecoins = new Set([tokenOfCoin('USDT'), tokenOfCoin('USDC')]);
/** Tokens with a price (`follows`), except ETH, stablecoins and suspicious ones. */
const candidateTokens = chainTokens.filter(
  (token) => token.follows && token !== eth && !stablecoins.has(token) && !isSuspect(token),
);
const isChainOnly = ({ coin, address }: ChainToken) => coin === address;
/** Tokens that traders buy: all that only exist on the chain, and some coins of the exchange. */
export const favourites = [
  ...candidateTokens.filter(isChainOnly),
  ...candidateTokens.filter((token) => !isChainOnly(token)).slice(0, 13),
];

/** A trade of a venture: a share of the stake to buy for, or of the balance to sell. */
interface Step {
  time: number;
  side: 'buy' | 'sell';
  share: number;
}

/** A trader buys a token in some steps, and later sells all of it. */
export interface Venture {
  id: string;
  token: ChainToken;
  /** Investment in dollars. */
  stake: number;
  steps: Step[];
}

const blockTime = 12_000;
const blockOf = (time: number) => Math.ceil(time / blockTime) * blockTime;

/** `slot`: index in `durations`. `ventureIndex`: number of the venture within this slot, counted since 1970. */
const planVenture = (
  market: Market,
  trader: Trader,
  traderIndex: number,
  slot: number,
  ventureIndex: number,
): Venture => {
  const length = durations[slot] ?? hour;
  const seed = 9000 + traderIndex * 50 + slot;
  /** Random number from 0 to 1 for one decision. `purpose` identifies the decision, and must be below 20. */
  const chance = (purpose: number) => random(seed, ventureIndex * 20 + purpose);
  const start = ventureIndex * length + random(seed, -1) * length;

  // The slots of a trader use different tokens, so that their balances are independent.
  const availableTokens = favourites.filter((_token, i) => (i + traderIndex) % durations.length === slot);
  const pickToken = (purpose: number) =>
    // The exponent makes the first tokens more likely.
    availableTokens[Math.floor(chance(purpose) ** 1.5 * availableTokens.length)] ?? eth;
  /** Approximate ratio of the token's price at the sales to that at the purchases. */
  const profitFactorOf = (token: ChainToken) =>
    (priceOfToken(market, token, start + length * 0.8) ?? 0) /
    (priceOfToken(market, token, start + length * 0.2) ?? 1);
  // Tagged traders usually choose profitable tokens and times.
  const isSuccessful = trader.tag !== undefined && chance(0) < 0.7;
  const candidates = isSuccessful ? [1, 2, 3, 4].map(pickToken) : [pickToken(1)];
  const [token = eth] = candidates.toSorted((a, b) => profitFactorOf(b) - profitFactorOf(a));

  /** One to three trades within 44% of the venture's duration. `from`: when this part starts, as a share of the duration. */
  const steps = (side: Step['side'], from: number, purpose: number) => {
    const parts = 1 + Math.floor(chance(purpose) * 3);
    return Array.from({ length: parts }, (_part, i): Step => {
      // Each trade has its own section of the 44%, so that they stay in order. Successful traders choose the best of six times in it.
      const candidateTimes = Array.from({ length: isSuccessful ? 6 : 1 }, (_try, j) => {
        const position =
          from + (0.44 * (i + 0.9 * random(seed + 1, ventureIndex * 50 + purpose * 3 + i * 7 + j))) / parts;
        return blockOf(start + position * length);
      });
      // Negative for sales, so that the lowest value is always the best one.
      const priceAt = (at: number) => (priceOfToken(market, token, at) ?? 0) * (side === 'buy' ? 1 : -1);
      const time = candidateTimes.reduce((best, at) => (priceAt(at) < priceAt(best) ? at : best));
      // Three purchases are for a third of the stake each. Three sales are of a third, half and all of the balance that is left.
      return { time, side, share: 1 / (side === 'buy' ? parts : parts - i) };
    });
  };
  return {
    id: `${traderIndex}-${slot}-${ventureIndex}`,
    token,
    stake: Math.round(trader.stake * (0.3 + 2.2 * chance(18) ** 2)),
    // All purchases are in the first half of the venture, all sales in the second.
    steps: [...steps('buy', 0.02, 5), ...steps('sell', 0.54, 10)],
  };
};

/**
 * Returns a function that plans a trader's ventures within the available history. The plans are stored, as they would otherwise
 * differ after a test has changed prices.
 */
export const createVentures = (market: Market) => {
  const ventures = new Map<string, Venture>();
  return (trader: Trader, traderIndex: number, now: number): Venture[] =>
    durations.flatMap((length, slot) => {
      // Ventures start up to one duration later than their index suggests, so the history can contain one more.
      const first = Math.floor((now - minHistoryDuration) / length) - 1;
      const last = Math.floor(now / length);
      return Array.from({ length: last - first + 1 }, (_, i) => {
        const key = `${traderIndex}-${slot}-${first + i}`;
        const venture = ventures.get(key) ?? planVenture(market, trader, traderIndex, slot, first + i);
        ventures.set(key, venture);
        return venture;
      });
    });
};
