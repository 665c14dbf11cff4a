/*
 * Runs the hooks of the quick-trade page inside a real navigator and checks which pair and which
 * settings they return. The catalogue goes in through `SymbolDataProvider.data$`, prices through
 * the ticker socket's handler, and users through sign-in actions. Selections and settings pass
 * through local storage, so a later render can find what an earlier one stored.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { useTradingPreferences } from './tradingPreferences';
import { useMemeTradeSymbol } from './useMemeTradeSymbol';

const Stack = createNativeStackNavigator();
/**
 * The hooks depend on `usePageFocused`, so they are rendered as the navigator's only screen, which
 * has the focus.
 */
const wrapper = ({ children }: { children: ReactNode }) => (
  <NavigationContainer>
    <Stack.Navigator>
      <Stack.Screen name="Meme">{() => children}</Stack.Screen>
    </Stack.Navigator>
  </NavigationContainer>
);

beforeEach(() => {
  // No server runs here: prices only come from `push`.
  setDependenciesForTests('http://127.0.0.1:9');
});

/** Receives price changes, as fractions by coin. `WireTicker` explains the short field names. */
const push = (changes: Record<string, number>) =>
  act(async () =>
    getGlobalQuotationSocketMgr()
      .getTickerWebSocket()
      .handleTickerData(
        Object.entries(changes).map(([b, c]) => ({ e: 'velkor.v2', b, q: 'USDT', p: 1, u: 1, c })),
      ),
  );

test('selects the pair that has risen most, and keeps it until the user selects another', async () => {
  const symbols = ['DOGE/USDT', 'PEPE/USDT', 'WIF/USDT'].map((key) => pairForTests(key));
  // `symbols` supplies the pairs to rank, while `symbolMap` is where a stored key such as
  // "DOGE/USDT" is looked up. Without the map, a stored selection would be ignored.
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    memeSymbolData: { ...EmptyExchangeSymbolData.memeSymbolData, symbols },
    symbolMap: new Map(symbols.map((symbol) => [symbol.symbol, symbol])),
  });
  // PEPE is not first in the list, so it can only be chosen by its rise of 0.3. Until the ranking
  // is made, the hook shows the first pair, DOGE.
  await push({ DOGE: 0.01, PEPE: 0.3, WIF: 0.02 });
  const { result } = renderHook(() => useMemeTradeSymbol(), { wrapper });
  await waitFor(() => expect(result.current.symbolInfo?.symbol).toBe('PEPE/USDT'));
  // WIF now leads with 0.9, but this hook has already ranked the pairs and keeps that order.
  await push({ WIF: 0.9 });
  expect(result.current.symbolInfo?.symbol).toBe('PEPE/USDT');
  act(() => result.current.changeSnarlowSymbol(symbols[0]));
  expect(result.current.symbolInfo?.symbol).toBe('DOGE/USDT');

  // The filter excludes the selected pair, so the one that has risen most is used again.
  const next = renderHook(() => useMemeTradeSymbol(({ base }) => base !== 'DOGE'), { wrapper });
  // A newly rendered hook has no ranking yet and makes one from current prices: WIF with 0.9 comes
  // before PEPE with 0.3.
  await waitFor(() => expect(next.result.current.symbolInfo?.symbol).toBe('WIF/USDT'));
});

test('uses defaults for missing preferences, and does not apply those of another user', async () => {
  act(() => dispatch(AccountAction.signIn, { userId: '1' }));
  const { result } = renderHook(() => useTradingPreferences(), { wrapper });
  // Defaults are also returned while storage is still being read, so comparing them earlier would
  // prove nothing.
  await waitFor(() => expect(result.current.isInitialized).toBe(true));
  const defaults = { enableSecondCheck: true, klineLocation: 'none', isDoubleSell: true };
  expect(result.current.value).toEqual(defaults);
  // The stored object now holds this field alone; the other two are filled in from the defaults on
  // each render.
  act(() => result.current.setValue({ enableSecondCheck: false }));
  expect(result.current.value).toEqual({ ...defaults, enableSecondCheck: false });
  // The storage key ends with the user ID, so the second user reads a different entry.
  act(() => dispatch(AccountAction.signIn, { userId: '2' }));
  await waitFor(() => expect(result.current.value).toEqual(defaults));
});
