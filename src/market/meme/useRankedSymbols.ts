import { useEffect, useEffectEvent, useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Ticker } from '@/market/ticker/Ticker';
import { useAllTicker } from '@/market/ticker/useAllTicker';

/** Sorts pairs by their price change, highest first. Pairs without a price come last. */
const rankSymbols = (symbols: ExchangeSymbol[], tickers: ReadonlyMap<string, Ticker>): ExchangeSymbol[] => {
  const changeOf = ({ symbol }: ExchangeSymbol) =>
    tickers.get(symbol)?.changePercent ?? Number.NEGATIVE_INFINITY;
  return symbols.toSorted((a, b) => (changeOf(a) === changeOf(b) ? 0 : changeOf(b) - changeOf(a)));
};

/** Milliseconds to wait for prices. After that, the pairs keep the order of the list. */
const waitLimit = 3000;

interface Options {
  /** Ranks the pairs as soon as this is true. */
  isNeeded: boolean;
  isFocused: boolean;
}

/** Ranks pairs by their price change when the first prices arrive. The ranking then stays, even if prices change. */
export const useRankedSymbols = (symbols: ExchangeSymbol[], { isNeeded, isFocused }: Options) => {
  const [ranked, setRanked] = useState<ExchangeSymbol[]>();
  const isRankingPending = isNeeded && !ranked && symbols.length > 0;
  const tickers = useAllTicker({ isActive: isFocused && isRankingPending });
  const hasPrices = symbols.some(({ symbol }) => tickers.has(symbol));
  if (isRankingPending && hasPrices) setRanked(rankSymbols(symbols, tickers));

  const keepListOrder = useEffectEvent(() => setRanked(symbols));
  useEffect(() => {
    if (!isRankingPending) return;
    const timer = setTimeout(keepListOrder, waitLimit);
    return () => clearTimeout(timer);
  }, [isRankingPending]);

  return { ranked, isRankingPending };
};
