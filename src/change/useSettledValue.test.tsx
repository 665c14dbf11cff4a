import { renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useSettledValue } from './useSettledValue';

afterEach(() => void vi.useRealTimers());

test('a tap refers to the value that was visible for a moment', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  interface Props {
    text?: string;
    choice?: string;
  }
  // The hook expects a displayed text and the value behind it, which are the same here.
  const { result, rerender } = renderHook(
    ({ text, choice }: Props) => useSettledValue(text, { displayedText: text, userInput: choice }),
    {
      initialProps: {},
    },
  );
  const show = (text?: string, choice?: string) => rerender({ text, choice });
  const settledValue = () => result.current();
  // There is no earlier value, so this one counts at once. Later ones count after one second.
  show('289');
  expect(settledValue()).toBe('289');
  vi.advanceTimersByTime(1500);
  show('274');
  expect(settledValue()).toBe('289');
  // 274 disappears before it counts.
  vi.advanceTimersByTime(500);
  show('270');
  expect(settledValue()).toBe('289');
  vi.advanceTimersByTime(1000);
  expect(settledValue()).toBe('270');
  // After loading, the new value counts at once.
  show();
  vi.advanceTimersByTime(100);
  show('260');
  expect(settledValue()).toBe('260');
  // So does the value for another choice of the user.
  vi.advanceTimersByTime(1500);
  show('250', 'half');
  expect(settledValue()).toBe('250');
});
