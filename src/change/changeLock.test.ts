import { type Observable, of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setBusy } from './busy';
import { change } from './change';
import { findNothing, runSameChange, setUpChanges } from './changesForTests';
import { noPrecondition } from './precondition';

setUpChanges();

test('rejects a change while another tab holds its lock', async () => {
  // Replaces the browser's lock manager, which all tabs share. `held` contains the names of the current locks.
  const held = new Set<string>();
  const request = async (name: string, _: object, work: (lock: object | null) => unknown) => {
    if (held.has(name)) return work(null);
    held.add(name);
    await work({});
    held.delete(name);
  };
  vi.stubGlobal('navigator', { locks: { request } });
  // The name of the lock is the lock key with the user id, which is empty here.
  held.add('bot/1/');
  const send = vi.fn(() => of('closed'));
  expect(await runSameChange((tools) => tools.send(send, findNothing))).toMatchObject({
    status: 'rejected',
    done: 0,
  });
  expect(send).not.toHaveBeenCalled();
  held.clear();
  expect(await runSameChange((tools) => tools.send(send, findNothing))).toMatchObject({ status: 'accepted' });
  expect(held.size).toBe(0);
});

test('rejects a change if another tab has completed the same one since the tap', async () => {
  const slow = new Subject<true>();
  const send = vi.fn(() => of('moved'));
  const press = (loading: Observable<true>, lockKey: string) =>
    change({
      lockKey,
      kind: 'wallet.move',
      choice: 12,
      precondition: noPrecondition('a test'),
      onOutcome: vi.fn(),
      steps: async (_, tools) => {
        await tools.check(() => loading);
        return tools.send(send, findNothing);
      },
    });
  // This tap still waits for a check while another tab completes the same transfer.
  const second = press(slow, 'transfer');
  // Simulates a second tab, which doesn't share the busy state.
  setBusy('transfer', false);
  // Only a transfer that is completed later than this tap counts.
  await vi.advanceTimersByTimeAsync(1);
  expect(await press(of(true), 'transfer')).toMatchObject({ status: 'accepted' });
  slow.next(true);
  expect(await second).toMatchObject({ status: 'rejected', done: 0 });
  await vi.advanceTimersByTimeAsync(1);
  expect(await press(of(true), 'transfer')).toMatchObject({ status: 'accepted' });
  expect(send).toHaveBeenCalledTimes(2);
});
