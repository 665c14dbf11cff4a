/*
 * Simulates requests whose responses are lost, on a fake clock, and checks when a persistent
 * notice about a request that is still pending appears. A local variable plays the setting on the
 * server: the tests assign it by hand to let a lost request arrive, and the search passed to
 * `send` compares it with the choice. The requests themselves never change it.
 */
import { type Observable, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import * as persistentNotices from '@/component/alert/showPersistentNotice';
import { minute } from '@/network/clock/spans';
import { change } from './change';
import { afterSearches, lostResponse, setUpChanges } from './changesForTests';
import { noPrecondition } from './precondition';

setUpChanges();

test('warns that a pending request can replace an accepted setting, and reports when it does', async () => {
  let leverage = 5;
  const showNotice = vi.spyOn(persistentNotices, 'showPersistentNotice');
  const set = (level: number) =>
    change({
      lockKey: 'pair',
      kind: 'futures.leverage',
      choice: level,
      precondition: noPrecondition('a test'),
      onOutcome: vi.fn(),
      steps: (_, { send }) =>
        send(
          () => lostResponse,
          () => of(leverage === level ? level : undefined),
        ),
    });
  const lose = async (level: number) => {
    const outcome = set(level);
    // The clock has to move before the outcome is awaited, as the searches wait on fake timers.
    await vi.advanceTimersByTimeAsync(afterSearches);
    expect((await outcome).status).toBe('unknown');
  };
  await lose(10);
  await lose(20);
  // The first request has succeeded. The second one can still arrive, and replace the setting.
  leverage = 10;
  // The reply comes from the search, which now finds 10. A new request couldn't be accepted, as
  // each one here loses its response.
  expect(await set(10)).toEqual({ status: 'accepted', reply: 10, isEarlier: true });
  expect(showNotice).toHaveBeenCalledExactlyOnceWith('change_rival', 'pair');
  // The second request has arrived.
  leverage = 20;
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(showNotice).toHaveBeenLastCalledWith('change_overtaken', 'pair');
  await vi.advanceTimersByTimeAsync(minute);
  expect(showNotice).toHaveBeenCalledTimes(2);
});

test('does not warn of a lost request that has arrived before the next one', async () => {
  let range = 'old';
  const showNotice = vi.spyOn(persistentNotices, 'showPersistentNotice');
  const set = (next: string, response: Observable<string>) =>
    change({
      lockKey: 'bot/7',
      kind: 'bot.change/range',
      choice: next,
      precondition: noPrecondition('a test'),
      onOutcome: vi.fn(),
      steps: (_, { send }) =>
        send(
          () => response,
          () => of(range === next ? next : undefined),
        ),
    });
  const lost = set('wide', lostResponse);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect((await lost).status).toBe('unknown');
  // The lost request arrives before `narrow` is sent, so it can no longer replace the newer range.
  range = 'wide';
  expect((await set('narrow', of('narrow'))).status).toBe('accepted');
  await vi.advanceTimersByTimeAsync(minute);
  expect(showNotice).not.toHaveBeenCalled();
});
