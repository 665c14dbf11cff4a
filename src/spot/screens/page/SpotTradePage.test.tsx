import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { pairForTests, spotPairForTests } from '@/market/catalogue/pairForTests';
import { TYPE_TRADE_PAIR_CHANGED } from '@/market/selection/selectedSymbols';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import SpotTradePage from './SpotTradePage';

shareExchangeForTests();

test('starts another pair with a purchase after the page was opened to sell', async () => {
  act(() => dispatch(TYPE_TRADE_PAIR_CHANGED, spotPairForTests));
  await openPageForTests({ Home: () => 'Home', Page: SpotTradePage }, 'Page', { side: 'SELL' });
  const selectedSide = () => screen.getAllByRole('tab', { selected: true })[0]?.textContent;
  expect(selectedSide()).toBe('Sell');
  act(() => dispatch(TYPE_TRADE_PAIR_CHANGED, pairForTests('ETH/USDT')));
  expect(selectedSide()).toBe('Buy');
});

test('after a lost response, asks the user to check the open orders until the outcome is known', async () => {
  act(() => dispatch(TYPE_TRADE_PAIR_CHANGED, spotPairForTests));
  const resolveRequest = await simulateLostResponse(
    spotFormLockKey(spotPairForTests.symbol),
    // The notice doesn't depend on what was ordered.
    {},
    'spot.createStopLimit',
  );
  await openPageForTests({ Home: () => 'Home', Page: SpotTradePage }, 'Page', {});
  await screen.findByText(/check that before/);
  await act(resolveRequest);
  expect(screen.queryByText(/check that before/)).toBeNull();
});
