/*
 * Tests maintenance notices from the server's response to what the hook returns, and the choice of
 * the help page by language. The first test answers requests with a mocked `Network.get`, while
 * the second changes the shared locale and an environment variable and captures the navigation.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import * as navigation from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { MaintenanceLocation, toMaintainPage, useMaintenance } from './maintenance';

test('ignores notices without a text', async () => {
  setDependenciesForTests('http://127.0.0.1:1');
  // Ids of areas: 3 is deposits, 4 withdrawals, and 5 transfers.
  const location_map = { 3: { id: 1, content: 'ETH rests tonight.' }, 4: {}, 5: { id: 2 } };
  vi.spyOn(Network, 'get').mockReturnValue(of({ location_map }) as never);
  const { deposit, withdraw, transfer } = MaintenanceLocation;
  // The three areas are read in one render, so they can be compared in the same state.
  const { result } = renderHook(() => ({
    notice: useMaintenance(deposit)[0]?.content,
    others: [useMaintenance(withdraw)[0], useMaintenance(transfer)[0]],
  }));
  await waitFor(() => expect(result.current.notice).toBe('ETH rests tonight.'));
  // Comes after the wait on purpose: before the response arrives every notice is undefined, and
  // this would pass without testing anything.
  expect(result.current.others).toEqual([undefined, undefined]);
});

test.each([
  ['zh-TW', 'https://help.test/zh-tw/wallet'],
  // There is no German page, so the English one opens.
  ['de', 'https://help.test/wallet'],
])('for the language %s, opens the page %s', (locale, url) => {
  dispatch(LANGUAGE_LOADED, { locale, message: {} });
  // The locale lives in a shared store, so it's put back even if an assertion fails.
  onTestFinished(() => void dispatch(LANGUAGE_LOADED, { locale: 'en', message: {} }));
  const pages = { en: 'https://help.test/wallet', 'zh-TW': 'https://help.test/zh-tw/wallet' };
  vi.stubEnv('EXPO_PUBLIC_WALLET_NOTICES', JSON.stringify(pages));
  const open = vi.spyOn(navigation, 'navigate').mockReturnValue(undefined);
  toMaintainPage();
  expect(open).toHaveBeenCalledWith('link', { url });
});
