/*
 * Tests `KlineFrame` with its canvas replaced by a stub that draws nothing and records its props.
 * One test moves the frame through failure, loading and success by rendering it again. The other
 * calls the recorded `onSelect`, as the chart would, and reads the details on the screen.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { KlineSetup } from './canvas/chartMessages';
import type KlineCanvas from './canvas/KlineCanvas';
import { KlineFrame } from './KlineFrame';

/**
 * Shared by both tests and not reset between them, so it can still hold the props of an earlier
 * render.
 */
let canvas: ComponentProps<typeof KlineCanvas> | undefined;
vi.mock('./canvas/KlineCanvas', () => ({
  default: (props: typeof canvas) => {
    canvas = props;
    return null;
  },
}));
vi.mock(import('@/base/activity/usePageActive'), () => ({
  usePageFocused: () => true,
  usePageActive: () => true,
}));
// The first test fakes the timers, but `waitFor` in the second one needs real ones for polling.
afterEach(() => vi.useRealTimers());

test('retries a failed chart automatically, and shows the error until candles are loaded', async () => {
  vi.useFakeTimers();
  const onRetry = vi.fn();
  const chart = (state: { isLoading: boolean; problem?: 'failed' }) => (
    <KlineFrame
      label="a"
      setup={{ interval: '1h' } as KlineSetup}
      {...{ onRetry, ...state }}
      onReady={() => {}}
    />
  );
  const { rerender } = render(chart({ isLoading: false, problem: 'failed' }));
  // Failed charts are retried every 5 seconds.
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect(onRetry).toHaveBeenCalledOnce();
  // The problem is gone from the props here, so the alert comes from the running retry alone.
  rerender(chart({ isLoading: true }));
  expect(screen.getByRole('alert')).toBeDefined();
  // There are no further retries while candles are loading.
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  expect(onRetry).toHaveBeenCalledOnce();
  rerender(chart({ isLoading: false }));
  expect(screen.queryByRole('alert')).toBeNull();
});

test('the details of a monthly candle include a trade on its last day, but not one of the next month', async () => {
  // For the language. No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  render(
    <KlineFrame
      label="a"
      setup={{ interval: '30d', precision: 2 } as KlineSetup}
      isLoading={false}
      onRetry={() => {}}
      onReady={() => {}}
      trades={[
        { time: Date.UTC(2026, 0, 31, 23), side: 'buy' },
        { time: Date.UTC(2026, 1, 1), side: 'sell' },
      ]}
    />,
  );
  // The canvas is loaded lazily, so its props arrive later. Checking the interval also rules out
  // props left by the first test, which uses `1h`.
  await waitFor(() => expect(canvas?.setup.interval).toBe('30d'));
  // The candle has to end at 1 February, 00:00 UTC, exclusive. A fixed 30 days would end at 31
  // January, 00:00, and miss the purchase at 23:00. Months in `Date.UTC` start at 0.
  const candle = { time: Date.UTC(2026, 0, 1), open: 1, high: 1, low: 1, close: 1, volume: 1 };
  await act(async () => canvas?.onSelect({ candle, isAtLeft: true }));
  expect(screen.getByText('Bought')).toBeDefined();
  expect(screen.queryByText('Sold')).toBeNull();
});
