import { screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import SpotCoinJournalPage from './SpotCoinJournalPage';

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
  expect(first.parentElement?.textContent).toMatch(/^\+0\.35\$[\d,.]+$/);
  expect(screen.queryByText('Put into a bot')).toBeNull();

  await user.click(screen.getByText('Date'));
  await user.click(await screen.findByRole('radio', { name: 'Last 7 days' }));
  await waitFor(() => expect(screen.queryByText('+0.35')).toBeNull());
  expect(screen.getByText('Shown: Last 7 days, First balance, Deposit')).toBeTruthy();

  await user.click(screen.getByRole('button', { name: 'Show everything' }));
  await screen.findByText('+0.35');
  expect(screen.getAllByText('Put into a bot').length).toBeGreaterThan(0);
});
