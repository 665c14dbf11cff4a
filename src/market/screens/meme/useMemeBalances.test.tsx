/*
 * Checks that `useMemeBalances` tells "not loaded" from "owns none". The catalogue starts without
 * meme coins here, then gets one pair.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useCoinBalances } from '@/wallet/balances/balanceHooks';
import { useMemeBalances } from './useMemeBalances';

shareExchangeForTests();

test('the balances are unknown, not empty, until the list of meme coins has loaded', async () => {
  const { result } = renderHook(() => ({ all: useCoinBalances(['USDT']), meme: useMemeBalances(true) }));
  await waitFor(() => expect(result.current.all).toBeDefined(), { timeout: 10_000 });
  // Balances have arrived by now, so the empty coin list must keep the result undefined; an empty
  // array would read as owning no meme coins.
  expect(result.current.meme).toBeUndefined();
  const catalogue = SymbolDataProvider.data$.value;
  const memeSymbolData = { ...catalogue.memeSymbolData, symbols: [pairForTests('AAA/USDT')] };
  act(() => SymbolDataProvider.data$.next({ ...catalogue, memeSymbolData }));
  // No balance of AAA counts as 0, which drops the coin.
  await waitFor(() => expect(result.current.meme).toEqual([]));
});
