/*
 * Checks that the countdown gives way to the children without a new render from outside, and that
 * a pair without a listing time shows them at once.
 */
import { act, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { now } from '@/network/clock/now';
import { ListingCountdown } from './ListingCountdown';

// Plain text in place of the real page, which would load data of its own.
vi.mock('./CountdownCoinDetail', () => ({ CountdownCoinDetail: () => 'countdown' }));
afterEach(() => vi.useRealTimers());

const nova: ExchangeSymbol = {
  symbol: 'NOVA/USDT',
  base: 'NOVA',
  quote: 'USDT',
  baseDisplay: 'NOVA',
  quoteDisplay: 'USDT',
  precision: 2,
  amount: 2,
  originData: {},
};

test('shows the countdown until the listing time, then the market', async () => {
  vi.useFakeTimers();
  const show = (listingTime?: number) => (
    <ListingCountdown symbol={nova} listingTime={listingTime}>
      <Text>market</Text>
    </ListingCountdown>
  );
  // The end, at 2500 ms, lies between the checks at 2000 ms and 3000 ms.
  const { unmount } = render(show(now() + 2500));
  await act(() => vi.advanceTimersByTimeAsync(2000));
  expect([screen.queryByText('market'), screen.queryByText('countdown')]).toEqual([null, expect.anything()]);
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(screen.getByText('market')).toBeDefined();
  // Otherwise the text "market" would be on the screen twice below, and `getByText` throws on
  // several matches.
  unmount();
  // Pairs that have been listed for long have no listing time.
  render(show());
  expect(screen.getByText('market')).toBeDefined();
});
