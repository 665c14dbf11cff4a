/*
 * Checks two hooks by rendering them, changing their props or their source, and reading
 * `result.current`. The favourites test fills the catalogue and `memeFavourites` itself, while the
 * slippage test takes its order book from a sandbox server. Catalogue and favourites are shared
 * module state, so they are set before the first render.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { favouritesRefresh$, memeFavourites } from '@/market/spare/memeFavourites';
import { SnarlowManager } from '@/market/spare/SnarlowManager';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { startSandbox } from '../../../sandbox/startSandbox';
import { SnarlowProcessor } from './SnarlowProcessor';

/** Meme coins have the tag "snarlow". */
const pairOf = (base: string, tag: string) => pairForTests(`${base}/USDT`, { tags: [tag] });

test('returns favourites that are still traded as meme coins, and US stocks if requested', () => {
  setDependenciesForTests('http://127.0.0.1');
  const pairs = [pairOf('MEME', 'snarlow'), pairOf('STOCK', 'us_token_spot'), pairOf('BTC', '')];
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    symbolMap: new Map(pairs.map((pair) => [pair.symbol, pair])),
  });
  // GONE isn't in the catalogue and BTC has neither tag, so both drop out. STOCK stands before
  // MEME here but after it in the catalogue, which shows whose order the list keeps.
  const favourites = ['GONE', 'BTC', 'STOCK', 'MEME'].map((base) => ({ base, quote: 'USDT' }));
  memeFavourites.set(favourites);
  const refresh = vi.fn<() => void>();
  // A plain `Subject` doesn't replay events, so a request made before this subscription would go
  // unnoticed.
  const subscription = favouritesRefresh$.subscribe(refresh);

  const basesIn = (options: Parameters<typeof SnarlowManager.useMemeCollectList>[0]) =>
    renderHook((props) => SnarlowManager.useMemeCollectList(props).state.data.map(({ base }) => base), {
      initialProps: options,
    });
  const all = basesIn({ isActive: false, containsUsStock: true });
  // With `initByCache: false`, the list stays empty until the favourites are set again.
  const withoutCache = basesIn({ isActive: false, initByCache: false });
  expect([all.result.current, withoutCache.result.current]).toEqual([['STOCK', 'MEME'], []]);
  expect(refresh).not.toHaveBeenCalled();
  // Active lists request the favourites from the server. The new options no longer include US stocks.
  all.rerender({ isActive: true });
  expect(all.result.current).toEqual(['MEME']);
  expect(refresh).toHaveBeenCalledTimes(1);
  act(() => memeFavourites.set([...favourites]));
  expect(withoutCache.result.current).toEqual(['MEME']);
  subscription.unsubscribe();
});

test('updates the slippage of an order with the live order book', async () => {
  const sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin);
  const symbolInfo = { base: 'BTC', quote: 'USDT' };
  const { result, rerender, unmount } = renderHook(
    (tradeValue: string) => SnarlowProcessor.useTradeSlippage({ symbolInfo, side: 'buy', tradeValue }),
    { initialProps: '' },
  );
  // An empty trade value gives an empty object, not a slippage of 0.
  expect(result.current).toEqual({});
  rerender('0.01');
  // Such a small order is filled at the best price.
  await waitFor(() => expect(result.current.value).toBe('0'));
  // Buys more than the whole order book.
  rerender('100000000000');
  // No wait is needed, as the book has already arrived. If asks ran from 2 to 3, the result would
  // be (3 − 2) ÷ 2 = 0.5. A missing value becomes NaN and fails too.
  expect(Number(result.current.value)).toBeGreaterThan(0);
  expect(Number(result.current.totalAsksVolume)).toBeGreaterThan(0);
  // Ends the hook's updates before their server closes.
  unmount();
  await sandbox.close();
});
