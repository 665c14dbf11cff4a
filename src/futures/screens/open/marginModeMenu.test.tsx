/*
 * Checks that the menu's warning about a cross position depends on the account's asset mode. Each
 * case rewrites that mode in the HTTP replies, refreshes the account, then opens the menu and
 * looks for the matching text.
 */
import { screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { httpClient } from '@/platform/connection/httpClient';
import { MarginModeMenu } from './MarginModeMenu';

shareExchangeForTests({ isEnableManualAccount: true });
afterEach(() => void vi.restoreAllMocks());

test.each([
  ['the coin of the pair', 'SINGLE', /lose all the USDT/],
  ['all coins in multi-asset mode', 'MULTI', /lose all the money/],
])('warns that a cross position can lose %s', async (_, mode, warning) => {
  // Taken before the spy replaces it: calling `httpClient.request` inside the mock would call the
  // mock itself, without end.
  const { request } = httpClient;
  // As the replacer of `JSON.stringify`, this reaches the field at any depth of a reply and leaves
  // other values alone.
  const withMode = (name: string, value: unknown) => (name === 'assets_margin_mode' ? mode : value);
  vi.spyOn(httpClient, 'request').mockImplementation(async (options) => {
    const reply = await request(options);
    return { ...reply, data: JSON.parse(JSON.stringify(reply.data, withMode)) };
  });
  refreshAccountDetail();
  const symbol = pairForTests('BTC.PERP/USDT');
  const user = await openPageForTests(
    { Home: () => 'Home', Futures: () => <MarginModeMenu symbol={symbol} /> },
    'Futures',
  );
  await user.click(await screen.findByRole('button', { name: /^Margin mode: Cross/ }));
  expect(await screen.findByText(warning)).toBeTruthy();
});
