import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { ExchangeSymbol } from './ExchangeSymbol';
import { EmptyExchangeSymbolData } from './ExchangeSymbolData';
import { SymbolDataProvider } from './SymbolDataProvider';
import { useSymbol, useSymbolAll, useSymbolDataV2 } from './useSymbols';
import { useSymbolWithDefault } from './useSymbolWithDefault';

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
const show = (...symbols: ExchangeSymbol[]) =>
  act(() =>
    SymbolDataProvider.data$.next({
      ...EmptyExchangeSymbolData,
      allSymbols: symbols,
      symbolMap: new Map(symbols.map((symbol) => [symbol.symbol, symbol])),
    }),
  );

test('a pair that the catalogue lacks gets a record from its key until it is known', () => {
  const { result } = renderHook(() => useSymbolWithDefault('ETH.PERP/USDT'));
  expect(result.current).toMatchObject({
    symbol: 'ETH.PERP/USDT',
    base: 'ETH',
    quoteDisplay: 'USDT',
    precision: 2,
    amount: 4,
    symbolType: 'future_perpetual',
    isDefault: true,
  });
  show(ether);
  expect(result.current).toBe(ether);
  expect(renderHook(() => useSymbolWithDefault('.X/BTC')).result.current).toMatchObject({
    base: '',
    precision: 6,
  });
  expect(renderHook(() => useSymbolWithDefault('X')).result.current).not.toHaveProperty('symbolType');
});

test('a view is drawn again when its own pair changes, not for others', () => {
  show(ether);
  let draws = 0;
  const { result } = renderHook(() => {
    draws += 1;
    return useSymbol('ETH.PERP', 'USDT');
  });
  const asleep = renderHook(({ isActive }) => useSymbol('ETH.PERP', 'USDT', isActive), {
    initialProps: { isActive: false },
  });
  show(ether, { ...ether, symbol: 'BTC/USDT' });
  expect(draws).toBe(1);

  const changed = { ...ether, precision: 4 };
  show(changed);
  expect(draws).toBe(2);
  expect(result.current).toBe(changed);
  expect(asleep.result.current).toBe(ether);
  asleep.rerender({ isActive: true });
  expect(asleep.result.current).toBe(changed);
  expect(renderHook(() => useSymbol('ETH.PERP')).result.current).toBeUndefined();
});

test('the whole catalogue is followed by either name', () => {
  const { result } = renderHook(() => [useSymbolAll(), useSymbolDataV2()]);
  show(ether);
  for (const { allSymbols } of result.current) expect(allSymbols).toEqual([ether]);
});
