/*
 * Tests the hooks that read the catalogue, by publishing new data to the shared `data$` and
 * checking what they return and how often they render. The catalogue keeps its last value between
 * tests, so the test of the default record has to run before any other publishes the pair.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { ExchangeSymbol } from './ExchangeSymbol';
import { EmptyExchangeSymbolData } from './ExchangeSymbolData';
import { SymbolDataProvider } from './SymbolDataProvider';
import { useCanReadRecords, useIsMarketLoaded, useSymbol, useSymbolAll, useSymbolDataV2 } from './useSymbols';
import { useSymbolWithDefault } from './useSymbolWithDefault';

/**
 * Base, precision and amount differ from the default record (ETH, 2 and 4), so a test can tell
 * which of the two it got.
 */
const ether: ExchangeSymbol = {
  symbol: 'ETH.PERP/USDT',
  base: 'ETH.PERP',
  quote: 'USDT',
  baseDisplay: 'ETH',
  quoteDisplay: 'USDT',
  precision: 3,
  amount: 3,
  originData: {},
};
/**
 * Replaces the whole catalogue, so pairs that aren't passed are gone. `act` applies the resulting
 * renders before the next check.
 */
const publishCatalogue = (...symbols: ExchangeSymbol[]) =>
  act(() =>
    SymbolDataProvider.data$.next({
      ...EmptyExchangeSymbolData,
      allSymbols: symbols,
      symbolMap: new Map(symbols.map((symbol) => [symbol.symbol, symbol])),
    }),
  );

test('returns a default record from the key until the pair is loaded', () => {
  const { result } = renderHook(() => useSymbolWithDefault('ETH.PERP/USDT'));
  expect(result.current).toMatchObject({
    symbol: 'ETH.PERP/USDT',
    // The key's ".PERP" only determines the type.
    base: 'ETH',
    quoteDisplay: 'USDT',
    precision: 2,
    amount: 4,
    symbolType: 'future_perpetual',
    isDefault: true,
  });
  publishCatalogue(ether);
  expect(result.current).toBe(ether);
  // Incomplete keys return a record, too. Pairs quoted in BTC have more decimals by default.
  expect(renderHook(() => useSymbolWithDefault('.X/BTC')).result.current).toMatchObject({
    base: '',
    precision: 6,
  });
  expect(renderHook(() => useSymbolWithDefault('X')).result.current).not.toHaveProperty('symbolType');
});

test('renders again only when its own pair changes, and not while inactive', () => {
  publishCatalogue(ether);
  let renderCount = 0;
  const { result } = renderHook(() => {
    renderCount += 1;
    return useSymbol('ETH.PERP', 'USDT');
  });
  const inactive = renderHook(({ isActive }) => useSymbol('ETH.PERP', 'USDT', isActive), {
    initialProps: { isActive: false },
  });
  // `ether` is still the same object, so the hook's snapshot is identical and React skips the
  // render, although the catalogue has changed.
  publishCatalogue(ether, { ...ether, symbol: 'BTC/USDT' });
  expect(renderCount).toBe(1);

  // A new object under the same key counts as a change, because snapshots are compared by
  // identity.
  const changed = { ...ether, precision: 4 };
  publishCatalogue(changed);
  expect(renderCount).toBe(2);
  expect(result.current).toBe(changed);
  // Without a subscription the hook keeps the value of its last render. The next render reads the
  // catalogue again.
  expect(inactive.result.current).toBe(ether);
  inactive.rerender({ isActive: true });
  expect(inactive.result.current).toBe(changed);
  // Without a quote there is no key to look up.
  expect(renderHook(() => useSymbol('ETH.PERP')).result.current).toBeUndefined();
});

test('useSymbolAll and useSymbolDataV2 return the whole catalogue', () => {
  const { result } = renderHook(() => [useSymbolAll(), useSymbolDataV2()]);
  publishCatalogue(ether);
  for (const { allSymbols } of result.current) expect(allSymbols).toEqual([ether]);
});

test('a missing spot pair is only known to be untraded once meme coins have loaded, too', () => {
  // One object serves all markets, as these hooks only read `isLoaded`.
  const ofMarket = { ...EmptyExchangeSymbolData.spotSymbolData, isLoaded: true };
  const { result } = renderHook(() => [
    useIsMarketLoaded('BTC.PERP/USDT'),
    useIsMarketLoaded(),
    useIsMarketLoaded('BTC/USDT'),
    // Records can be about any pair of the spot market or futures.
    useCanReadRecords(),
  ]);
  // Starts from the empty data each time, so a market loaded in one step isn't loaded in the next
  // unless it is passed again.
  const publish = (data: Partial<typeof EmptyExchangeSymbolData>) =>
    act(() => SymbolDataProvider.data$.next({ ...EmptyExchangeSymbolData, ...data }));
  publish({ futurePSymbolData: ofMarket });
  expect(result.current).toEqual([true, false, false, false]);
  publish({ spotSymbolData: ofMarket });
  expect(result.current).toEqual([false, true, false, false]);
  publish({ spotSymbolData: ofMarket, memeSymbolData: ofMarket });
  expect(result.current).toEqual([false, true, true, false]);
  // Meme coins are missing here, so BTC/USDT stays undecided, but reading records needs only the
  // spot market and futures.
  publish({ spotSymbolData: ofMarket, futurePSymbolData: ofMarket });
  expect(result.current).toEqual([true, true, false, true]);
});
