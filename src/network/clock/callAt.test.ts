import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { callAt } from './callAt';
import { now } from './now';
import { hour, minute } from './spans';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** In milliseconds: the call is due in `left`, the system clock jumps by `shift`, and the call is expected `after`. */
test.each([
  [
    'is further away than the maximum delay of timers',
    { left: 25 * 24 * hour, shift: 0, after: 25 * 24 * hour },
  ],
  // The system clock is checked every minute.
  ['passes while the phone sleeps', { left: hour, shift: 2 * hour, after: minute }],
  ['is not reached yet when the timer fires early', { left: 1000, shift: -1, after: 1001 }],
])('calls back once at a time that %s', (_, { left, shift, after }) => {
  const onTime = vi.fn();
  callAt(now() + left, onTime);
  vi.setSystemTime(Date.now() + shift);
  vi.advanceTimersByTime(after - 1);
  expect(onTime).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  vi.advanceTimersByTime(hour);
  expect(onTime).toHaveBeenCalledOnce();
});

test('does not call back after it was cancelled', () => {
  const onTime = vi.fn();
  const stop = callAt(now() + hour, onTime);
  vi.advanceTimersByTime(hour / 2);
  stop();
  vi.advanceTimersByTime(hour);
  expect(onTime).not.toHaveBeenCalled();
});
