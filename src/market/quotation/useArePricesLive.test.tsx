import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { noteConnection, useArePricesLive } from './useArePricesLive';

test('prices stop being live when a server stays silent, and are live again with its first word', () => {
  vi.useFakeTimers();
  const { result } = renderHook(() => useArePricesLive());
  const pass = (ms: number, isFine: boolean) =>
    act(() => {
      noteConnection('v2', isFine);
      vi.advanceTimersByTime(ms);
    });
  pass(4000, false);
  pass(6000, true);
  expect(result.current).toBe(true);
  for (let second = 0; second < 4; second += 1) pass(1000, false);
  expect(result.current).toBe(true);
  pass(1000, false);
  expect(result.current).toBe(false);
  pass(0, true);
  expect(result.current).toBe(true);
  vi.useRealTimers();
});
