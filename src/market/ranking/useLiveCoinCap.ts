import { useState } from 'react';
import { useTicker } from '@/market/ticker/useTicker';
import type { CoinCap } from './coinCapRequests';

/** Milliseconds between updates. */
const updateInterval = 1000;

/** Updates a coin's price and market capitalization in US dollars. The supply is calculated from the original values. */
export const useLiveCoinCap = (cap: CoinCap, isActive?: boolean): CoinCap => {
  const ticker = useTicker({ base: cap.coin, quote: 'USDT', isActive, interval: updateInterval });
  // A ticker received before the list was loaded is older than the list: ignore it.
  const [baseline, setBaseline] = useState({ cap, ticker });
  if (baseline.cap !== cap) setBaseline({ cap, ticker });
  const supply = Number(cap.market_cap) / Number(cap.price);
  if (!ticker || ticker === baseline.ticker || !Number.isFinite(ticker.fiat) || !Number.isFinite(supply))
    return cap;
  return {
    coin: cap.coin,
    price: ticker.fiat,
    market_cap: supply * ticker.fiat,
    // A fraction, as in `cap`. `changePercent` doesn't always cover 24 hours.
    change_24h: ticker.ntChangePercent,
  };
};
