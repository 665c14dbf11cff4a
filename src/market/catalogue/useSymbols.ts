import { useSyncExternalStore } from 'react';
import { skip } from 'rxjs';
import type { ExchangeSymbol } from './ExchangeSymbol';
import type { ExchangeSymbolData } from './ExchangeSymbolData';
import { SymbolDataProvider } from './SymbolDataProvider';

export const { data$, getSymbol } = SymbolDataProvider;

export const follow = (listener: () => void) => {
  const following = data$.pipe(skip(1)).subscribe(listener);
  return () => following.unsubscribe();
};
const followNothing = () => () => {};

/** The whole catalogue. The view is drawn again when any pair changes. */
export const useSymbolAll = (): ExchangeSymbolData =>
  useSyncExternalStore(follow, data$.getValue.bind(data$));
/** The same, by the name that half of the app knows. */
export const useSymbolDataV2 = (): ExchangeSymbolData => useSymbolAll();

/** The pair of a key; the view is drawn again only when this pair changes. */
export const useSymbolInfo = (key: string | undefined): ExchangeSymbol | undefined =>
  useSyncExternalStore(follow, () => (key ? getSymbol(key) : undefined));

/** The same by base and quote. While `isActive` is false, changes don't draw the view again. */
export const useSymbol = (base?: string, quote?: string, isActive = true): ExchangeSymbol | undefined =>
  useSyncExternalStore(isActive ? follow : followNothing, () =>
    base && quote ? getSymbol(base, quote) : undefined,
  );
