import { act, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { KlineSetup } from './canvas/chartMessages';
import { KlineFrame } from './KlineFrame';

vi.mock('./canvas/KlineCanvas', () => ({ default: () => null }));
vi.mock(import('@/base/activity/usePageActive'), () => ({
  usePageFocused: () => true,
  usePageActive: () => true,
}));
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
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect(onRetry).toHaveBeenCalledOnce();
  rerender(chart({ isLoading: true }));
  expect(screen.getByRole('alert')).toBeDefined();
  // There are no further retries while candles are loading.
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  expect(onRetry).toHaveBeenCalledOnce();
  rerender(chart({ isLoading: false }));
  expect(screen.queryByRole('alert')).toBeNull();
});
