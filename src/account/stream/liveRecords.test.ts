import { NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { createLiveRecords } from './liveRecords';

const line = vi.hoisted(() => ({ isHeard: true }));
vi.mock('./accountStream', async () => ({
  missedUpdates$: (await import('rxjs')).NEVER,
  isStreamConnected: () => line.isHeard,
}));

test('records are read every few seconds while no line tells of their changes, and else once a minute', async () => {
  vi.useFakeTimers();
  setDependenciesForTests('http://127.0.0.1:9', { getUserId: () => of('1') });
  const ask = vi.fn(() => of([1]));
  const { values$ } = createLiveRecords<number, number>({
    ask,
    pushes: NEVER,
    find: () => undefined,
    read: () => undefined,
    take: () => 1,
  });
  const reading = values$.subscribe();
  await vi.advanceTimersByTimeAsync(59_000);
  expect(ask).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(2000);
  expect(ask).toHaveBeenCalledTimes(2);
  line.isHeard = false;
  await vi.advanceTimersByTimeAsync(20_000);
  expect(ask).toHaveBeenCalledTimes(6);
  reading.unsubscribe();
  vi.useRealTimers();
});
