import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { callAt } from './callAt';
import { now } from './now';
import { hour, minute } from './spans';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test.each([
  ['is further away than timers reach', { left: 25 * 24 * hour, shift: 0, after: 25 * 24 * hour }],
  ['has come while the phone slept', { left: hour, shift: 2 * hour, after: minute }],
  ['is a moment away when the timer fires', { left: 1000, shift: -1, after: 1001 }],
])('a moment that %s is met once, and not before', (_, { left, shift, after }) => {
  const onTime = vi.fn();
  callAt(now() + left, onTime);
  vi.setSystemTime(Date.now() + shift);
  vi.advanceTimersByTime(after - 1);
  expect(onTime).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  vi.advanceTimersByTime(hour);
  expect(onTime).toHaveBeenCalledOnce();
});

test('what is called off is not called, however often it has looked', () => {
  const onTime = vi.fn();
  const stop = callAt(now() + hour, onTime);
  vi.advanceTimersByTime(hour / 2);
  stop();
  vi.advanceTimersByTime(hour);
  expect(onTime).not.toHaveBeenCalled();
});
