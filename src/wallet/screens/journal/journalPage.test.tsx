import { act, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { lastValueFrom } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { syncServerTime } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { notifyUserChange } from '@/network/user/userChange';
import { changeCoinCostPrice } from '@/wallet/journal/journalRequests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import SpotCoinJournalPage from './SpotCoinJournalPage';
import SpotCoinPriceChangePage from './SpotCoinPriceChangePage';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

test('filters the journal by type and date until the filters are cleared', async () => {
  // The height of the sheet depends on the window.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale: 1 });
  const pages = { Home: () => 'Home', SpotCoinJournalPage };
  const user = await openPageForTests(pages, 'SpotCoinJournalPage', {
    coin: 'BTC',
    initType: 'init,deposit',
  });
  // The first deposit is a month old. As the coin's first transaction, it contains the price of that day.
  const first = await screen.findByText('+0.35');
  await waitFor(() => expect(first.parentElement?.textContent).toMatch(/^\+0\.35\$[\d,.]+$/));
  expect(screen.queryByText('Put into a bot')).toBeNull();

  await user.click(screen.getByText('Date'));
  await user.click(await screen.findByRole('radio', { name: 'Last 7 days' }));
  await waitFor(() => expect(screen.queryByText('+0.35')).toBeNull());
  expect(screen.getByText('Shown: Last 7 days, First balance, Deposit')).toBeTruthy();

  await user.click(screen.getByRole('button', { name: 'Show everything' }));
  await screen.findByText('+0.35');
  expect(await screen.findAllByText('Put into a bot')).not.toHaveLength(0);
});

// Closes sheets that the previous test has left open.
beforeEach(() => act(discardSheets));

test('shows "--" for transaction types without a name', async () => {
  // The request for the names of the types fails.
  await sandbox.simulate('faults', {
    path: '/publicApiHost/coin/biz_type_enum',
    kind: 'errorCode',
    times: 1,
  });
  // Clears the cached names.
  act(notifyUserChange);
  const pages = { Home: () => 'Home', SpotCoinJournalPage };
  await openPageForTests(pages, 'SpotCoinJournalPage', { coin: 'BTC', initType: 'init,deposit' });
  const row = (await screen.findByText('+0.35')).parentElement?.parentElement;
  expect(row?.textContent).toContain('--');
  expect(screen.getByText('Shown: --')).toBeTruthy();
});

test('filters corrections of the average cost by date', async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale: 1 });
  // The server requires ids of 32 characters.
  const correctCost = (cost_price: string, requestId: string) =>
    lastValueFrom(changeCoinCostPrice({ coin: 'BTC', cost_price }, requestId.repeat(32)));
  await correctCost('50000', 'a');
  await sandbox.simulate('clock', { shift: 8 * day });
  // The app selects the last 7 days by the server's time.
  syncServerTime(sandbox.clock.now());
  await correctCost('60000', 'b');
  const pages = { Home: () => 'Home', SpotCoinPriceChangePage };
  const user = await openPageForTests(pages, 'SpotCoinPriceChangePage', { coin: 'BTC' });
  await screen.findByText('50,000 USDT');

  // This column title opens the menu with dates.
  await user.click(screen.getByText('Result/Time'));
  await user.click(await screen.findByRole('radio', { name: 'Last 7 days' }));
  // The list is empty while it reloads.
  await waitFor(() => {
    expect(screen.getByText('60,000 USDT')).toBeTruthy();
    expect(screen.queryByText('50,000 USDT')).toBeNull();
  });
  expect(screen.getByText('Shown: Last 7 days')).toBeTruthy();

  await user.click(screen.getByRole('button', { name: 'Show everything' }));
  expect(await screen.findByText('50,000 USDT')).toBeTruthy();
});
