import { useState } from 'react';
import { useTicker } from '@/market/ticker/useTicker';
import type { CoinCap } from './coinCapRequests';

/** An order that changes more often can't be read. */
const readableGap = 1000;

/** What a coin is worth at its latest price: as many pieces as when the list was made. */
export const useLiveCoinCap = (cap: CoinCap, isActive?: boolean): CoinCap => {
  const ticker = useTicker({ base: cap.coin, quote: 'USDT', isActive, interval: readableGap });
  // What was known before the list was made is older than the list.
  const [before, setBefore] = useState({ cap, ticker });
  if (before.cap !== cap) setBefore({ cap, ticker });
  const pieces = Number(cap.market_cap) / Number(cap.price);
  if (!ticker || ticker === before.ticker || !Number.isFinite(ticker.fiat) || !Number.isFinite(pieces))
    return cap;
  return {
    coin: cap.coin,
    price: ticker.fiat,
    market_cap: pieces * ticker.fiat,
    change_24h: ticker.ntChangePercent,
  };
};
