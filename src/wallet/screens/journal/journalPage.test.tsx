import { act, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { lastValueFrom } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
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

test('the journal shows only what is chosen, until everything is wanted again', async () => {
  // The list to choose from is as high as the window allows.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale: 1 });
  const pages = { Home: () => 'Home', SpotCoinJournalPage };
  const user = await openPageForTests(pages, 'SpotCoinJournalPage', {
    coin: 'BTC',
    initType: 'init,deposit',
  });
  // The first deposit is a month old. It was the first of its coin, and so it tells that day's price.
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

beforeEach(() => act(discardSheets));

test('a kind of business whose name can’t be had isn’t told in the servers’ words', async () => {
  await sandbox.turn('faults', { path: '/publicApiHost/coin/biz_type_enum', kind: 'errorCode', times: 1 });
  act(notifyUserChange);
  const pages = { Home: () => 'Home', SpotCoinJournalPage };
  await openPageForTests(pages, 'SpotCoinJournalPage', { coin: 'BTC', initType: 'init,deposit' });
  const row = (await screen.findByText('+0.35')).parentElement?.parentElement;
  expect(row?.textContent).toContain('--');
  expect(screen.getByText('Shown: --')).toBeTruthy();
});

test('changes of a cost price can be narrowed to the last days, and the page says so', async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale: 1 });
  await lastValueFrom(changeCoinCostPrice({ coin: 'BTC', cost_price: '50000' }, 'a'.repeat(32)));
  const pages = { Home: () => 'Home', SpotCoinPriceChangePage };
  const user = await openPageForTests(pages, 'SpotCoinPriceChangePage', { coin: 'BTC' });
  await screen.findByText('50,000 USDT');

  await user.click(screen.getByText('Result/Time'));
  await user.click(await screen.findByRole('radio', { name: 'Last 7 days' }));
  await waitFor(() => expect(screen.queryByText('50,000 USDT')).toBeNull());
  expect(screen.getByText('Shown: Last 7 days')).toBeTruthy();

  await user.click(screen.getByRole('button', { name: 'Show everything' }));
  expect(await screen.findByText('50,000 USDT')).toBeTruthy();
});
