import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { removeChart, saveChart, useSavedCharts } from './combinedCharts';

const signIn = (userId: string) => dispatch(AccountAction.signIn, { userId, isInitialized: true });

test("returns the user's own charts, newest first and without duplicates", () => {
  signIn('1');
  const { result } = renderHook(useSavedCharts);
  const names = () => result.current.map(({ base, quote }) => base + quote);
  act(() => {
    for (const base of ['SOL', 'ETH', 'SOL']) saveChart({ base, quote: 'BTC' });
  });
  expect(names()).toEqual(['SOLBTC', 'ETHBTC']);
  act(() => signIn('2'));
  expect(names()).toEqual([]);
  act(() => signIn('1'));
  act(() => removeChart({ base: 'SOL', quote: 'BTC' }));
  expect(names()).toEqual(['ETHBTC']);
});
