// Simulates the trading volume of on-chain tokens.

import { day } from '../../core/spans';
import { type ChainToken, liquidityOf, oddTokens } from '../tokens';
import { activityValueOf } from '../traders/activity';
import { traderAt } from '../traders/traders';
import type { ChainContext } from '../view';
import { launchedAt } from './supply';

/**
 * Running total of the trading activity since 1970: it increases by 1 each day, faster in busy hours. `phase` shifts these hours by
 * a fraction of a day.
 */
const totalActivityUntil = (time: number, phase: number) => {
  // The factors are small enough that the total never decreases.
  const turns = 2 * Math.PI * (time / day + phase);
  return time / day + 0.06 * Math.sin(turns) + 0.003 * Math.sin(24 * turns);
};

/** Trades and volume of a token between two times, including those of known traders. Volumes are in dollars. */
export const trafficOf = (
  { world, market, book }: ChainContext,
  token: ChainToken,
  from: number,
  to: number,
) => {
  const start = Math.max(from, launchedAt(world, token));
  // A concert ticket (`oddTokens.whole`, as it has no decimals) is hardly traded.
  const dailyVolume = liquidityOf(market, token) * (token === oddTokens.whole ? 0.004 : 0.35);
  // A swap is worth 400 dollars on average.
  const dailySwaps = Math.min(4000, dailyVolume / 400);
  /** Trades by unknown users between the two times. `share`: fraction of the token's trades. */
  const anonymousTrades = (share: number, phase: number) => {
    const tradesUntil = (time: number) => Math.floor(dailySwaps * share * totalActivityUntil(time, phase));
    const count = start < to ? tradesUntil(to) - tradesUntil(start) : 0;
    return { count, volume: dailySwaps > 0 ? (count * dailyVolume) / dailySwaps : 0 };
  };
  // Each token has its busy hours at another time of the day.
  const phase = (Number.parseInt(token.address.slice(2, 6), 16) % 100) / 100;
  const [purchases, sales] = [
    // Slightly more purchases than sales.
    anonymousTrades(0.52, phase),
    // Honeypots can't be sold.
    anonymousTrades(token.isHoneypot ? 0 : 0.48, phase + 0.3),
  ];
  const traffic = {
    buys: purchases.count,
    sells: sales.count,
    buyVolume: purchases.volume,
    sellVolume: sales.volume,
    /** Number of purchases by successful traders. */
    smartBuys: 0,
    smartSells: 0,
  };
  // The latest trades come first.
  for (const trade of book.tradesOf(token)) {
    if (trade.time <= from) break;
    if (trade.time > to) continue;
    const isSmart = traderAt(trade.wallet)?.tag !== undefined;
    if (trade.type === 'buy') {
      traffic.buys += 1;
      traffic.buyVolume += activityValueOf(trade);
      if (isSmart) traffic.smartBuys += 1;
    } else {
      traffic.sells += 1;
      traffic.sellVolume += activityValueOf(trade);
      if (isSmart) traffic.smartSells += 1;
    }
  }
  return traffic;
};
