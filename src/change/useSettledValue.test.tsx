import { renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useSettledValue } from './useSettledValue';

afterEach(() => void vi.useRealTimers());

test('a press is meant for the figure that has stood for a moment', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const { result, rerender } = renderHook(({ text }: { text?: string }) => useSettledValue(text, text), {
    initialProps: {},
  });
  const show = (text?: string) => rerender({ text });
  const meant = () => result.current();
  // The first one is all that there is to mean.
  show('289');
  expect(meant()).toBe('289');
  vi.advanceTimersByTime(1500);
  show('274');
  expect(meant()).toBe('289');
  vi.advanceTimersByTime(500);
  show('270');
  expect(meant()).toBe('289');
  vi.advanceTimersByTime(1000);
  expect(meant()).toBe('270');
  // What was unknown in between is read anew.
  show();
  vi.advanceTimersByTime(100);
  show('260');
  expect(meant()).toBe('260');
});
