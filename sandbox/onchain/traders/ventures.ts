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

/** Share of a venture's duration in which all purchases take place, and likewise all sales. */
const stepsLength = 0.44;
/** Distance between the first random numbers of two consecutive steps. Each step uses up to six. */
const numbersPerStep = 7;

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

  /** Random time in a section of the venture: its start and length are shares of the duration. */
  const timeIn = (sectionStart: number, sectionLength: number, numberIndex: number) => {
    const position = sectionStart + sectionLength * random(seed + 1, ventureIndex * 50 + numberIndex);
    return blockOf(start + position * length);
  };
  // Successful traders choose the best of six times.
  const attempts = isSuccessful ? 6 : 1;
  const priceAt = (time: number) => priceOfToken(market, token, time) ?? 0;
  const bestTime = (side: Step['side'], times: readonly number[]) =>
    times.reduce((best, time) => {
      const isBetter = side === 'buy' ? priceAt(time) < priceAt(best) : priceAt(time) > priceAt(best);
      return isBetter ? time : best;
    });
  /** One to three trades. `from`: when the first one can take place, as a share of the venture's duration. */
  const planSteps = (side: Step['side'], from: number, purpose: number, firstNumber: number) => {
    const count = 1 + Math.floor(chance(purpose) * 3);
    // Each trade has its own section of the duration, so that they stay in order.
    const sectionLength = stepsLength / count;
    return Array.from({ length: count }, (_step, i): Step => {
      const times = Array.from({ length: attempts }, (_attempt, j) =>
        timeIn(from + i * sectionLength, 0.9 * sectionLength, firstNumber + i * numbersPerStep + j),
      );
      // Three purchases are for a third of the stake each. Three sales are of a third, half and all of the balance that is left.
      const share = 1 / (side === 'buy' ? count : count - i);
      return { time: bestTime(side, times), side, share };
    });
  };
  return {
    id: `${traderIndex}-${slot}-${ventureIndex}`,
    token,
    stake: Math.round(trader.stake * (0.3 + 2.2 * chance(18) ** 2)),
    // All purchases are in the first half of the venture, all sales in the second.
    steps: [...planSteps('buy', 0.02, 5, 15), ...planSteps('sell', 0.54, 10, 30)],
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
