/*
 * Counts the requests of `createLiveRecords` on a fake clock, with no pushes or gaps, so that only
 * `nextPoll` can trigger a reload.
 */
import { NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { createLiveRecords } from './liveRecords';

/**
 * Hoisted, as `vi.mock` is moved above the imports and its factory needs this object.
 */
const stream = vi.hoisted(() => ({ isConnected: true }));
vi.mock('./accountStream', async () => ({
  missedUpdates$: (await import('rxjs')).NEVER,
  isStreamConnected: () => stream.isConnected,
}));

test('polls every five seconds while the stream is disconnected, and once a minute otherwise', async () => {
  vi.useFakeTimers();
  setDependenciesForTests('http://127.0.0.1:9', { getUserId: () => of('1') });
  const requestAll = vi.fn(() => of([1]));
  const { values$ } = createLiveRecords<number, number>({
    requestAll,
    // Without pushes, `find` and `read` are never called. `apply` returns the new state, here any value.
    pushes: NEVER,
    find: () => undefined,
    read: () => undefined,
    apply: () => 1,
  });
  const subscription = values$.subscribe();
  // The checks at 5 to 55 seconds all find the stream connected and less than 60 seconds elapsed.
  await vi.advanceTimersByTimeAsync(59_000);
  expect(requestAll).toHaveBeenCalledTimes(1);
  // Passes the twelfth check: 12 * 5000 = 60,000, so the second request starts.
  await vi.advanceTimersByTimeAsync(2000);
  expect(requestAll).toHaveBeenCalledTimes(2);
  stream.isConnected = false;
  // From 61 to 81 seconds, with polls at 65, 70, 75 and 80.
  await vi.advanceTimersByTimeAsync(20_000);
  // Four more requests within 20 seconds.
  expect(requestAll).toHaveBeenCalledTimes(6);
  subscription.unsubscribe();
  vi.useRealTimers();
});
