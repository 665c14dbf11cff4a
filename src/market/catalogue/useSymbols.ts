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
 * Whether the market of a base such as "BTC" or "BTC.PERP" has loaded. Until then, a missing pair may still be traded: spot and
 * futures pairs load separately.
 */
export const useIsMarketLoaded = (base = ''): boolean => {
  const isPerpetual = base.endsWith('.PERP');
  return useSymbolAll().allSymbols.some((pair) => pair.base.endsWith('.PERP') === isPerpetual);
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
