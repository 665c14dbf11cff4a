import { catchError, map, type Observable, of, startWith, switchMap } from 'rxjs';
import { type ActionName, dispatch } from '@/base/store/store';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { symbolTransToCMSymbolInfo } from '@/market/coinMargined/coinMarginedSymbols';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { userChange$ } from '@/network/user/userChange';
import { defaultFutureCoinSymbol, defaultFutureSymbol, defaultSymbol } from './defaultSymbols';
import { FBSelectedSymbol } from './FBSelectedSymbol';
import {
  TYPE_FUTURE_COIN_PAIR_CHANGED,
  TYPE_FUTURE_PAIR_CHANGED,
  TYPE_FUTURE_USDT_PAIR_CHANGED,
  TYPE_TRADE_PAIR_CHANGED,
} from './selectedSymbols';
import { whenListed } from './whenListed';

interface Selection<Stored> {
  read: () => Observable<Stored | undefined>;
  market: Parameters<typeof whenListed>[0];
  find: (stored: Stored) => ExchangeSymbol | undefined;
  changed: ActionName<ExchangeSymbol | undefined>;
  fallback: ExchangeSymbol;
}

const restore = <Stored>({ read, market, find, changed, fallback }: Selection<Stored>) => {
  // Read again once the pairs are known: the user may have chosen another one by then.
  const readWhenListed = () => whenListed(market).pipe(switchMap(read));
  read()
    .pipe(
      // Nobody waits for a pair that they haven't chosen. What an order of it may be, only the list tells.
      switchMap((stored) => (stored ? readWhenListed() : readWhenListed().pipe(startWith(undefined)))),
      map((stored) => stored && find(stored)),
      catchError(() => of(undefined)),
    )
    .subscribe((symbol) =>
      dispatch(changed, symbol || (SymbolDataProvider.getSymbol(fallback.symbol) ?? fallback)),
    );
};

const restoreFuture = (
  key: string,
  changed: ActionName<ExchangeSymbol | undefined>,
  fallback: ExchangeSymbol,
) =>
  restore({
    read: () => LocalStorage.get(key),
    market: 'futurePSymbolData',
    find: symbolTransToCMSymbolInfo,
    changed,
    fallback,
  });

/** Each of these puts the pair that was selected last into the store. */
export const initExchangeSymbolInfo = () =>
  restore({
    read: LocalStorage.getExchangePair,
    market: 'spotSymbolData',
    find: ({ base, quote }) => SymbolDataProvider.getSymbol(base, quote),
    changed: TYPE_TRADE_PAIR_CHANGED,
    fallback: defaultSymbol,
  });
export const initFutureSymbolInfo = () =>
  restoreFuture(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR, TYPE_FUTURE_PAIR_CHANGED, defaultFutureSymbol);
export const initFutureCoinSymbolInfo = () =>
  restoreFuture(
    LocalStorageKey.KEY_SELECTED_FUTURE_COIN_SYMBOL,
    TYPE_FUTURE_COIN_PAIR_CHANGED,
    defaultFutureCoinSymbol,
  );
export const initFutureUsdtSymbolInfo = () =>
  restoreFuture(
    LocalStorageKey.KEY_SELECTED_FUTURE_USDT_SYMBOL,
    TYPE_FUTURE_USDT_PAIR_CHANGED,
    defaultFutureSymbol,
  );

const initAll = () => {
  FBSelectedSymbol.clear();
  initExchangeSymbolInfo();
  initFutureSymbolInfo();
  initFutureCoinSymbolInfo();
  initFutureUsdtSymbolInfo();
};

/** The pairs of whoever uses the phone, also after others have. */
export const initPairsOfUser = () => {
  initAll();
  // A guest's choice outlives the sign-in. That of a user who leaves is forgotten by the phone in this same step.
  userChange$.subscribe(() => queueMicrotask(initAll));
};
