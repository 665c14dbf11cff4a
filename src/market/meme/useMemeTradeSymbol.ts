import { createContext, useState } from 'react';
import { usePageFocused } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { isInnovativeSymbol } from '@/market/tags/innovativeSymbols';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { useStateFromLocalStorage, ValueType } from '@/network/store/useStateFromLocalStorage';
import { useRankedSymbols } from './useRankedSymbols';

interface MemeConfig {
  symbolInfo?: ExchangeSymbol;
  /** The pair may still change: don't accept input for it yet. */
  isPairUndecided?: boolean;
  /** Selects and stores a pair, by default the one that has risen most. "Snarlow" is the servers' name of the meme coin market. */
  changeSnarlowSymbol: (symbol?: ExchangeSymbol) => void;
}

/** Shares the selected pair with all parts of the quick-trade page, on which users buy and sell meme coins. */
export const MemeConfigContext = createContext<MemeConfig>({ changeSnarlowSymbol: () => {} });

/** The stored pair, such as "DOGE/USDT". */
export const useMemeSelectedSymbol = ({ isActive }: { isActive: boolean }) =>
  useStateFromLocalStorage<string>({
    key: 'KEY_SELECTED_SNAR_LOW_SYMBOL',
    valueType: ValueType.string,
    isActive,
  });

/** Meme coins and tokens of US stocks, without the volatile new coins of the innovation zone. */
const tradableSymbolsOf = ({ memeSymbolData, spotSymbolData }: ExchangeSymbolData): ExchangeSymbol[] =>
  [
    ...new Set([
      ...memeSymbolData.symbols,
      ...spotSymbolData.symbols.filter(USStocksTokenUtils.isUSStocksTokenSpot),
    ]),
  ].filter((symbol) => !isInnovativeSymbol(symbol));

/**
 * The pair that the quick-trade page shows, in this order of preference:
 * 1. the one that the user has selected since the page was opened
 * 2. the stored one, from an earlier visit
 * 3. the one that has risen most. It is determined only once, so that the pair doesn't change while the user enters an order.
 *
 * `symbolInfoFilter` returns whether the page can trade a pair: the page for meme coins rejects tokens of US stocks. If it rejects
 * all pairs, one of them is returned anyway.
 */
export const useMemeTradeSymbol = (
  symbolInfoFilter: (symbol: ExchangeSymbol) => boolean = Boolean,
): MemeConfig => {
  const isFocused = usePageFocused();
  const { value: storedKey, isInitialized, setValue } = useMemeSelectedSymbol({ isActive: isFocused });
  const catalogue = useSymbolAll();
  const [newSelection, setNewSelection] = useState<ExchangeSymbol>();

  const stored = storedKey ? catalogue.symbolMap.get(storedKey) : undefined;
  const chosenByUser = [newSelection, stored].filter((symbol) => symbol !== undefined);
  const tradableSymbols = tradableSymbolsOf(catalogue);
  const hasUsableChoice = chosenByUser.some(symbolInfoFilter);
  const { ranked, isRankingPending } = useRankedSymbols(tradableSymbols, {
    isNeeded: isInitialized && !hasUsableChoice,
    isFocused,
  });

  // Until the pairs are ranked, the page shows the first one, and accepts no input (`isPairUndecided`).
  const suggestions = ranked ?? tradableSymbols.slice(0, 1);
  const top = suggestions[0];
  const candidates = [...chosenByUser, ...suggestions];
  return {
    symbolInfo: candidates.find(symbolInfoFilter) ?? candidates[0],
    isPairUndecided: !isInitialized || isRankingPending,
    changeSnarlowSymbol: (symbol = top) => {
      if (!symbol) return;
      setNewSelection(symbol);
      setValue(`${symbol.base}/${symbol.quote}`);
    },
  };
};
