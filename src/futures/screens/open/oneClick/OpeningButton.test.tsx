/*
 * Opens the one-click form for a coin-margined pair, presses the first share button and checks the
 * text handed to the poster. `openPoster` is mocked, so no poster opens and its last call can be
 * read.
 */
import { screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import * as posters from '@/share/openPoster';
import { OneClickForm } from './OneClickForm';

shareExchangeForTests({ isEnableManualAccount: true });

test('shares a coin-margined order as such, as its displayed pair also exists with a margin in USDT', async () => {
  SetAppPreferences('shareParamsFollowOrder', true);
  const openPoster = vi.spyOn(posters, 'openPoster').mockReturnValue();
  SymbolDataProvider.init();
  // Throwing makes `waitFor` try again until the catalogue contains the pair; the returned pair
  // ends the wait.
  const symbol = await vi.waitFor(() => {
    const pair = SymbolDataProvider.getSymbol('USDT.PERP/BTC');
    if (!pair) throw new Error('The pairs are loading');
    return pair;
  });
  const pages = { Home: () => 'Home', Form: () => <OneClickForm symbol={symbol} /> };
  const user = await openPageForTests(pages, 'Form');
  // The form starts with an investment.
  const [shareButton] = await screen.findAllByRole('button', { name: 'Share' });
  if (!shareButton) throw new Error('There is no button');
  // The button can be disabled at first. A click would then have no effect, and `openPoster` would
  // have no call to compare.
  await waitFor(() => expect(shareButton).toHaveProperty('disabled', false));
  await user.click(shareButton);
  expect(openPoster.mock.lastCall).toMatchObject([
    { text: expect.stringContaining('BTC/USDT Coin-M perpetual') as string },
  ]);
});
