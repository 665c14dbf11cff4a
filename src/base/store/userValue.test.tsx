/*
 * Renders `useUserValue` with fake timers and replaced dependencies, and checks when the source
 * behind it runs: while a page is briefly hidden, after a pause, and after a failed read of the
 * user id.
 */
import { act, renderHook } from '@testing-library/react';
import { interval, of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { createUserValue, useUserValue } from './userValue';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('keeps updating for two minutes after the page was left, and continues when it returns', () => {
  let isSeen = true;
  setDependenciesForTests('http://127.0.0.1:1', { ...signedIn, usePageActive: () => isSeen });
  const money = createUserValue(() => interval(1000));
  const { result, rerender } = renderHook(() => useUserValue(money));
  // Changing the flag notifies nobody; the hook reads it again only when it renders.
  const setSeen = (to: boolean) => {
    isSeen = to;
    rerender();
  };
  const wait = (time: number) => act(() => vi.advanceTimersByTime(time));
  setSeen(false);
  wait(minute);
  // One value per second, starting with 0.
  expect(result.current).toBe(59);
  // Showing the page briefly cancels the timer that has run for a minute, so the full two minutes
  // start again.
  setSeen(true);
  setSeen(false);
  // The updates stop after two minutes.
  wait(300_000);
  const last = result.current;
  wait(minute);
  expect(money.read()).toBe(last);
  setSeen(true);
  wait(1000);
  // The source has started again.
  expect(result.current).toBe(0);
});

test('repeats loading the account code after a network error', () => {
  // Browsers load the code behind `getUserId` on demand.
  const missing = throwError(() => new TypeError('Failed to fetch dynamically imported module'));
  const getUserId = vi.fn(() => of('1')).mockReturnValueOnce(missing);
  setDependenciesForTests('http://127.0.0.1:1', { ...signedIn, getUserId });
  const money = createUserValue(() => of(5));
  const { result } = renderHook(() => useUserValue(money));
  expect(result.current).toBeUndefined();
  // The first read fails; ten seconds cover the retry delay of 3000 ms, after which `getUserId` is
  // called again and returns a user.
  act(() => vi.advanceTimersByTime(10_000));
  expect(result.current).toBe(5);
});
