/*
 * Checks that the warning about a rise stays while the price of the same coin falls a little, and
 * that it goes when the hook switches to a coin that has hardly risen.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { lendForTests } from '@/network/dependency/lendForTests';
import { useHasRisen } from './recentRise';

vi.mock(import('@/market/chart/candles/requestCandles'), () => ({
  requestCandles: () => of([{ time: 1, open: 100, high: 100, low: 100, close: 100, volume: 1 }]),
}));

test('that one coin has risen is no warning about the next', async () => {
  lendForTests('http://127.0.0.1:9');
  const push = (b: string, p: number) =>
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q: 'USDT', p, u: p, c: 0 }]);
  // Compared with the candle's 100, ETH is up by 1% and BTC by 10%.
  push('ETH', 101);
  push('BTC', 110);
  const { result, rerender } = renderHook((base: string) => useHasRisen(base), { initialProps: 'BTC' });
  await waitFor(() => expect(result.current).toBe(true));
  // Somewhat less is no reason to take the warning back.
  act(() => push('BTC', 104));
  expect(result.current).toBe(true);
  const { unmount } = renderHook(() => useHasRisen('ETH'));
  // Lets the pending work of the second hook settle before the first one switches to ETH.
  await act(async () => {});
  rerender('ETH');
  expect(result.current).toBe(false);
  unmount();
});
