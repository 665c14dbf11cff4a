/*
 * Runs `requestWithRetry` on a simulated clock with a mocked log, so pauses of seconds or minutes
 * pass at once. Retries wait on timers, so each test has to advance the clock before it reads the
 * outcome. The cases cover giving up, recovering, and resetting the pause.
 */
import { firstValueFrom, of, switchMap, throwError, timer } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { requestWithRetry } from './requestWithRetry';

const log = vi.fn();
beforeEach(() => {
  vi.useFakeTimers();
  log.mockClear();
  setDependenciesForTests('http://127.0.0.1', { log });
});
afterEach(() => vi.useRealTimers());

const failure = { code: 5, message: 'busy', config: { headers: { Authorization: 'Bearer secret' } } };

test.each([
  // The retries wait for one and two seconds.
  [2, 3, 3000],
  // A negative number means none, as 0 means no limit.
  [-1, 1, 0],
])(
  'with a maximum of %i retries, sends %i requests within %i ms, and logs no token',
  async (maxRetryCount, times, wait) => {
    const factory = vi.fn(() => throwError(() => failure));
    // The handler is attached before the clock moves, as the rejection would otherwise be
    // unhandled while the timers advance.
    const result = firstValueFrom(requestWithRetry(factory, { name: 'balance', maxRetryCount })).catch(
      (e) => e,
    );
    await vi.advanceTimersByTimeAsync(wait);
    expect(await result).toBe(failure);
    expect(factory).toHaveBeenCalledTimes(times);
    // The last failure is logged too, before the limit is checked, so logs equal requests.
    expect(log).toHaveBeenCalledTimes(times);
    expect(JSON.stringify(log.mock.calls)).toContain('busy');
    expect(JSON.stringify(log.mock.calls)).not.toContain('secret');
  },
);

test('emits the value of a request that succeeds after failures', async () => {
  const factory = vi
    .fn()
    .mockReturnValueOnce(throwError(() => 'offline'))
    .mockReturnValue(of(7));
  const result = firstValueFrom(requestWithRetry(factory, { name: 'balance' }));
  await vi.advanceTimersByTimeAsync(1000);
  expect(await result).toBe(7);
});

test('after a long silent connection, reconnects as fast as after the first failure', async () => {
  // Fails without emitting a value, so only `successAfter` can reset the count.
  const connect = vi.fn(() => timer(60_000).pipe(switchMap(() => throwError(() => failure))));
  const subscription = requestWithRetry(connect, { name: 'stream', successAfter: 20_000 }).subscribe();
  // Each connection lasts a minute, and the pause before the next one a second.
  await vi.advanceTimersByTimeAsync(5 * 61_000);
  // Requests start at 0, 61, 122, 183, 244 and 305 s. With growing pauses, the sixth would start
  // at 315 s.
  expect(connect).toHaveBeenCalledTimes(6);
  subscription.unsubscribe();
});
