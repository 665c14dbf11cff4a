/*
 * Checks that the hook measures the clock offset after mounting and again once the page is
 * visible. Fake timers keep the simulated round trip at zero, so the expected offsets are exact.
 */
import { act, renderHook } from '@testing-library/react';
import { defer, of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { fetchServerTime } from '@/network/clock/fetchServerTime';
import { minute } from '@/network/clock/spans';
import { useLocalTimeOffset } from './useLocalTimeOffset';

vi.mock('@/network/clock/fetchServerTime');
afterEach(() => vi.useRealTimers());

test('measures the clock again after the user has corrected it outside of the app', async () => {
  vi.useFakeTimers();
  let clockOffset = 5 * minute;
  // `clockOffset` is read at each subscription, so changing it later affects the next measurement.
  vi.mocked(fetchServerTime).mockImplementation(() => defer(() => of(Date.now() - clockOffset)));
  const visibilityState = vi.spyOn(document, 'visibilityState', 'get');
  const show = (state: DocumentVisibilityState) =>
    act(async () => {
      visibilityState.mockReturnValue(state);
      document.dispatchEvent(new Event('visibilitychange'));
      // Gets past the hook's one-second delay before its request.
      await vi.advanceTimersByTimeAsync(2000);
    });
  const { result } = renderHook(useLocalTimeOffset);
  await act(() => vi.advanceTimersByTimeAsync(2000));
  expect(result.current).toBe(5 * minute);

  // The effect only reruns when the active state changes, so the page must be hidden first.
  await show('hidden');
  clockOffset = 0;
  await show('visible');
  expect(result.current).toBe(0);
});
