import { createContext, useEffect, useEffectEvent, useState } from 'react';
import { usePageFocused } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { isInnovativeSymbol } from '@/market/tags/innovativeSymbols';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import type { Ticker } from '@/market/ticker/Ticker';
import { useAllTicker } from '@/market/ticker/useAllTicker';
import { useStateFromLocalStorage, ValueType } from '@/network/store/useStateFromLocalStorage';

type Symbols = readonly ExchangeSymbol[];

interface MemeConfig {
  symbolInfo?: ExchangeSymbol;
  /** Another pair may still take its place: nothing is typed for this one yet. */
  isSettling?: boolean;
  /** Makes a pair the page's pair, and remembers it. */
  changeSnarlowSymbol: (symbol?: ExchangeSymbol) => void;
}

/** The pair of the quick-trade page, for all its parts. */
export const MemeConfigContext = createContext<MemeConfig>({ changeSnarlowSymbol: () => {} });

/** The selected meme pair as it is stored: "DOGE/USDT". */
export const useMemeSelectedSymbol = ({ isActive }: { isActive: boolean }) =>
  useStateFromLocalStorage<string>({
    key: 'KEY_SELECTED_SNAR_LOW_SYMBOL',
    valueType: ValueType.string,
    isActive,
  });

const listedIn = ({ memeSymbolData, spotSymbolData }: ExchangeSymbolData): Symbols =>
  [
    ...new Set([
      ...memeSymbolData.symbols,
      ...spotSymbolData.symbols.filter(USStocksTokenUtils.isUSStocksTokenSpot),
    ]),
  ].filter((symbol) => !isInnovativeSymbol(symbol));

/** The pair that has risen most stands first, those without a price last. */
const rankSymbols = (symbols: Symbols, tickers: ReadonlyMap<string, Ticker>): Symbols => {
  const changeOf = ({ symbol }: ExchangeSymbol) =>
    tickers.get(symbol)?.changePercent ?? Number.NEGATIVE_INFINITY;
  return symbols.toSorted((a, b) => (changeOf(a) === changeOf(b) ? 0 : changeOf(b) - changeOf(a)));
};

/** Milliseconds that the pair waits for prices. Without them, the first of the list stays. */
const waitLimit = 3000;

/**
 * The pair of the quick-trade page: the one chosen there, else the last one, else the one that has risen most. That one is
 * found once: a pair must not change under the finger because another one overtakes it.
 */
export const useMemeTradeSymbol = (
  symbolInfoFilter: (symbol: ExchangeSymbol) => boolean = Boolean,
): MemeConfig => {
  const isFocused = usePageFocused();
  const { value: selected, isInitialized, setValue } = useMemeSelectedSymbol({ isActive: isFocused });
  const catalogue = useSymbolAll();
  const [chosen, setChosen] = useState<ExchangeSymbol>();
  const [ranked, setRanked] = useState<Symbols>();

  const stored = selected ? catalogue.symbolMap.get(selected) : undefined;
  const own = [chosen, stored].filter((symbol) => symbol !== undefined);
  const listed = listedIn(catalogue);
  const isOpen = isInitialized && !ranked && listed.length > 0 && !own.some(symbolInfoFilter);
  // The first answer is all that is waited for.
  const tickers = useAllTicker({ isActive: isFocused && isOpen });
  if (isOpen && listed.some(({ symbol }) => tickers.has(symbol))) setRanked(rankSymbols(listed, tickers));
  const keepFirst = useEffectEvent(() => setRanked(listed));
  useEffect(() => {
    if (!isOpen) return;
    const timer = setTimeout(keepFirst, waitLimit);
    return () => clearTimeout(timer);
  }, [isOpen]);

  const others = ranked ?? listed.slice(0, 1);
  const top = others[0];
  return {
    symbolInfo: [...own, ...others].find(symbolInfoFilter) ?? own[0] ?? top,
    isSettling: !isInitialized || isOpen,
    changeSnarlowSymbol: (symbol = top) => {
      if (!symbol) return;
      setChosen(symbol);
      setValue(`${symbol.base}/${symbol.quote}`);
    },
  };
};
