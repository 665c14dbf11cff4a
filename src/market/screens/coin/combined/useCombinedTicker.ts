import { useState } from 'react';
import type { Ticker } from '@/market/ticker/Ticker';
import { useTicker } from '@/market/ticker/useTicker';
import { combinedDecimals, combineTickers } from './combineTickers';

const isPriced = (ticker?: Ticker): ticker is Ticker => ticker !== undefined && ticker.latest > 0;

/** The live price of one coin in another, its decimals, which stay while the page stands, and the price before rounding. */
export const useCombinedTicker = (
  base: string,
  quote: string,
  isActive = true,
): [ticker: Ticker | undefined, decimals: number, exact?: number] => {
  const first = useTicker({ base, quote: 'USDT', isActive, interval: 1000 });
  const second = useTicker({ base: quote, quote: 'USDT', isActive, interval: 1000 });
  const [chosen, setChosen] = useState<number>();
  if (!isPriced(first) || !isPriced(second)) return [undefined, chosen ?? 8];
  const decimals = chosen ?? combinedDecimals(first, second);
  if (chosen === undefined) setChosen(decimals);
  return [combineTickers(first, second, decimals), decimals, first.latest / second.latest];
};
