/*
 * Opens the whole trading page and checks what outlasts a change of pair, and when the notice
 * about an unanswered order goes away. The pair is dispatched to the store before the page opens,
 * because the page shows only a skeleton without one.
 */
import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { pairForTests, spotPairForTests } from '@/market/catalogue/pairForTests';
import { TYPE_TRADE_PAIR_CHANGED } from '@/market/selection/selectedSymbols';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import SpotTradePage from './SpotTradePage';

shareExchangeForTests();

test('keeps the side for another pair, but not the amount', async () => {
  act(() => dispatch(TYPE_TRADE_PAIR_CHANGED, spotPairForTests));
  const user = await openPageForTests({ Home: () => 'Home', Page: SpotTradePage }, 'Page', { side: 'SELL' });
  // The page has two tab bars, each with a selected tab. The bar for buying and selling comes
  // first in the form, so index 0 is the side and not the order mode.
  const selectedSide = () => screen.getAllByRole('tab', { selected: true })[0]?.textContent;
  // Looked up again on each call: the form has the pair as its `key`, so a new pair replaces the
  // input element.
  const amount = () => screen.getByLabelText<HTMLInputElement>(/^Amount/);
  const selectPair = (pair: ExchangeSymbol) => act(() => dispatch(TYPE_TRADE_PAIR_CHANGED, pair));
  expect(selectedSide()).toBe('Sell');
  await user.type(amount(), '2');
  selectPair(pairForTests('ETH/USDT'));
  expect([selectedSide(), amount().value]).toEqual(['Sell', '']);
  await user.click(screen.getByRole('tab', { name: 'Buy' }));
  // The page was opened to sell this pair, but the user has chosen to buy since.
  selectPair(spotPairForTests);
  expect(selectedSide()).toBe('Buy');
});

test('after a lost response, asks the user to check the open orders until the outcome is known', async () => {
  act(() => dispatch(TYPE_TRADE_PAIR_CHANGED, spotPairForTests));
  // Uses the same lock key as the page's notice, which would otherwise not find this change.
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
