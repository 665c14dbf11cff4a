import { useSyncExternalStore } from 'react';
import { skip } from 'rxjs';
import type { ExchangeSymbol } from './ExchangeSymbol';
import type { ExchangeSymbolData } from './ExchangeSymbolData';
import { SymbolDataProvider } from './SymbolDataProvider';

export const { data$, getSymbol } = SymbolDataProvider;

/** Calls the listener after each change of the catalogue. Returns a function that ends this. */
export const follow = (listener: () => void) => {
  const subscription = data$.pipe(skip(1)).subscribe(listener);
  return () => subscription.unsubscribe();
};
const noSubscription = () => () => {};

/** The whole catalogue. Renders again when any pair changes. */
export const useSymbolAll = (): ExchangeSymbolData =>
  useSyncExternalStore(follow, data$.getValue.bind(data$));
/**
 * Whether the market of `pair` has loaded, by default the spot market. Until then, a missing pair may still be traded. Meme coins are
 * traded like spot pairs, but load separately, so a missing pair can be one of them.
 */
export const useIsMarketLoaded = (pair?: string): boolean => {
  const { spotSymbolData, memeSymbolData, futurePSymbolData } = useSymbolAll();
  if (pair?.includes('.PERP')) return futurePSymbolData.isLoaded;
  return spotSymbolData.isLoaded && (pair === undefined || memeSymbolData.isLoaded);
};
/**
 * Whether records of any pair can be read: that requires the names of coins from the spot market, and the decimals of futures, whose
 * prices can be inverted.
 */
export const useCanReadRecords = (): boolean => {
  const { spotSymbolData, futurePSymbolData } = useSymbolAll();
  return spotSymbolData.isLoaded && futurePSymbolData.isLoaded;
};
/** Alias of `useSymbolAll`. */
export const useSymbolDataV2 = (): ExchangeSymbolData => useSymbolAll();

/** Finds a pair by its key. Renders again only when this pair changes. */
export const useSymbolInfo = (key: string | undefined): ExchangeSymbol | undefined =>
  useSyncExternalStore(follow, () => (key ? getSymbol(key) : undefined));

/** Finds a pair by base and quote. While `isActive` is false, changes don't trigger a render. */
export const useSymbol = (base?: string, quote?: string, isActive = true): ExchangeSymbol | undefined =>
  useSyncExternalStore(isActive ? follow : noSubscription, () =>
    base && quote ? getSymbol(base, quote) : undefined,
  );
