/*
 * Checks that selected pairs survive a guest's sign-in, fall back to the defaults after sign-out,
 * and move from the built-in default to the catalogue's record. Pairs enter through the selecting
 * functions or the catalogue subject, and the results are read from the store's slices. The tests
 * share the catalogue and store, so the second one empties the catalogue before it restores
 * anything.
 */
import { afterAll, expect, test, vi } from 'vitest';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { changeExchangeSymbolInfo } from './changeExchangeSymbolInfo';
import { changeFutureSymbolInfo } from './changeFutureSymbolInfo';
import { defaultFutureSymbol, defaultSymbol } from './defaultSymbols';
import { FBSelectedSymbol } from './FBSelectedSymbol';
import { initExchangeSymbolInfo, initSelectedPairs } from './restoreSelectedSymbols';
import { exchangeSymbolInfo, futureSymbolInfo } from './selectedSymbols';

const solana = { ...defaultSymbol, symbol: 'SOL/USDT', base: 'SOL' };
const perpetual = { ...defaultFutureSymbol, symbol: 'SOL.PERP/USDT', base: 'SOL.PERP' };
/** The catalogue of one market, with a single pair. */
const part = (symbol: typeof solana) => ({
  symbols: [symbol],
  map: new Map([[symbol.symbol, symbol]]),
  quotes: [],
  isLoaded: true,
});
const selected = () => [exchangeSymbolInfo.read()?.symbol, futureSymbolInfo.read()?.symbol];

afterAll(() => SymbolDataProvider.data$.next(EmptyExchangeSymbolData));

test("keeps a guest's pairs after sign-in, and resets them after sign-out", async () => {
  await AccountManager.shared.initAccountInfo();
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    spotSymbolData: { ...part(solana), symbolType: 'spot' },
    futurePSymbolData: { ...part(perpetual), symbolType: 'future_perpetual' },
    symbolMap: new Map([solana, perpetual].map((symbol) => [symbol.symbol, symbol])),
  });
  // Must run before the sign-in: besides restoring once, it subscribes to `userChange$`, which
  // triggers the later restores.
  initSelectedPairs();
  changeExchangeSymbolInfo({ base: 'SOL', quote: 'USDT' });
  changeFutureSymbolInfo('SOL.PERP/USDT');
  dispatch(AccountAction.signIn, { userId: 'first' });
  // Pairs are restored in a microtask after the user changes.
  await Promise.resolve();
  // The slices held these pairs before the sign-in too. Only after the wait does this show that
  // the stored keys were found again.
  expect(selected()).toEqual(['SOL/USDT', 'SOL.PERP/USDT']);

  dispatch(AccountAction.signOut);
  await Promise.resolve();
  // The catalogue lists only SOL pairs, so both BTC pairs come from the `fallback` constants.
  expect(selected()).toEqual(['BTC/USDT', 'BTC.PERP/USDT']);
  // `changeFutureSymbolInfo` also set the pair for new futures grids, which each change of the user clears.
  expect(FBSelectedSymbol.getGFSymbolInfo()).toBeUndefined();
});

test('replaces the default pair by its catalogue record, which contains the order limits', async () => {
  SymbolDataProvider.data$.next(EmptyExchangeSymbolData);
  initExchangeSymbolInfo();
  // Without a stored pair, `startWith(undefined)` selects the fallback while the catalogue is
  // still empty. `toBe` requires the constant itself.
  await vi.waitFor(() => expect(exchangeSymbolInfo.read()).toBe(defaultSymbol));
  const listed = { ...defaultSymbol, limit: { spending: { min: '5' } } };
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    spotSymbolData: { ...part(listed), symbolType: 'spot' },
    symbolMap: new Map([[listed.symbol, listed]]),
  });
  // Only the catalogue's record has `limit`, so this fails for as long as the constant is
  // selected.
  await vi.waitFor(() => expect(exchangeSymbolInfo.read()).toEqual(listed));
});
