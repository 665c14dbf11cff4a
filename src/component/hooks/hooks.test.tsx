/*
 * Tests two hooks by rendering them, changing their input and rendering again. The interval test
 * moves a fake clock, and the parameter test swaps the route's parameters between renders.
 */
import { NavigationRouteContext } from '@react-navigation/native';
import { renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { useRouteParamsWithProps } from '@/base/spare/navigationHooks';
import { useInterval } from './timing';

// Fake timers would otherwise stay on for the tests that follow.
afterEach(() => void vi.useRealTimers());

interface Values {
  coin: number;
  side: string;
  size: number;
}

test('calls the latest function at an interval, optionally also immediately, and never without a delay', () => {
  vi.useFakeTimers();
  const calls: string[] = [];
  const { rerender } = renderHook(
    ({ name, delay }) => useInterval(() => calls.push(name), delay, { immediate: true }),
    { initialProps: { name: 'a', delay: 1000 as number | undefined } },
  );
  // The delay is unchanged, so the running timer goes on and both of its ticks call "b".
  rerender({ name: 'b', delay: 1000 });
  vi.advanceTimersByTime(2000);
  // Without a delay, the timer is cleared and "c" is never called.
  rerender({ name: 'c', delay: undefined });
  vi.advanceTimersByTime(2000);
  // "a" is the immediate call.
  expect(calls).toEqual(['a', 'b', 'b']);
});

test('prefers route parameters over props, and props over defaults', () => {
  // A parameter that is null counts as missing.
  let params: object = { coin: null, side: 'buy' };
  // Reads `params` at each render, so a newly assigned object takes effect with `rerender`.
  const wrapper = ({ children }: { children: ReactNode }) => (
    <NavigationRouteContext value={{ key: 'a', name: 'Page', params }}>{children}</NavigationRouteContext>
  );
  // Arguments: the props, the names of all values, and the defaults.
  const { result, rerender } = renderHook(
    () => useRouteParamsWithProps<Values>({ coin: 5, side: 'sell' }, ['coin', 'side', 'size'], { size: 1 }),
    { wrapper },
  );
  // The null coin falls back to the prop 5, and size, which only the defaults have, to 1.
  expect(result.current).toEqual({ coin: 5, side: 'buy', size: 1 });
  params = { coin: 7, size: 2 };
  rerender();
  expect(result.current).toEqual({ coin: 7, side: 'sell', size: 2 });
});
