/*
 * Checks what becomes of a repeated change when a check rejects it while an earlier request is
 * still pending. Each test first loses a response and lets the searches run out, so that the
 * outcome is unknown, and then repeats the change with a failing check. What the search finds now
 * decides the result: a match is accepted as the earlier request, no match or a cancelled one
 * leaves the rejection, and unreadable records leave the outcome unknown.
 */
import { type Observable, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { CancelledSince, change } from './change';
import {
  afterSearches,
  found,
  lostResponse,
  notThere,
  rejection,
  runSameChange,
  setUpChanges,
  simulateRestart,
  unreadable,
} from './changesForTests';
import { noPrecondition } from './precondition';

// The user repeats a change whose response was lost, but a check fails: the first attempt may have spent the balance.

setUpChanges();

test.each<[string, () => Observable<string | undefined>, object]>([
  ['it succeeded', found, { status: 'accepted', reply: 'found', isEarlier: true }],
  ['it never arrived', notThere, { status: 'rejected', error: rejection, done: 0 }],
  ['the records fail to load', unreadable, { status: 'unknown', done: 0 }],
])('searches for an earlier request if a check fails: %s', async (_, look, expected) => {
  const request = vi.fn(() => lostResponse);
  const question = vi.fn(() => of(true));
  const attempt = (check: () => void, lookNow: typeof look) =>
    runSameChange(async (tools) => {
      // The failing check comes before the question and `send`, so a rejected attempt reaches
      // neither.
      await tools.check(check);
      await tools.check(() => ({ about: 'risk', ask: question }));
      return tools.send(request, lookNow);
    });
  const reject = () => {
    throw rejection;
  };
  // Without an earlier request, there is no search.
  expect(await attempt(reject, found)).toEqual({ status: 'rejected', error: rejection, done: 0 });
  // Not awaited yet: the attempt ends only after its searches, whose time passes with the next
  // line.
  const first = attempt(() => {}, notThere);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  simulateRestart();
  expect(await attempt(reject, look)).toEqual(expected);
  // Changes whose first check fails ask and send nothing.
  expect([request, question].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

test('finds a lost order if its repetition fails for lack of balance, also after another order', async () => {
  const buy = (amount: number, reply: Observable<string>, look = notThere, check = () => {}) =>
    change({
      lockKey: 'order',
      kind: 'spot.create',
      choice: amount,
      precondition: noPrecondition('a test'),
      onOutcome: vi.fn(),
      steps: async (_choice, tools) => {
        await tools.check(check);
        // Marks the request as one that creates a record, like a real order.
        return tools.send(() => reply, look, { createsRecord: true });
      },
    });
  const first = buy(1, lostResponse);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect((await first).status).toBe('unknown');
  // Has another amount, so it is a different order and must not settle the first one, although
  // both share a lock key.
  await buy(2, of('second'));
  simulateRestart();
  const again = () =>
    buy(1, of('third'), found, () => {
      throw rejection;
    });
  // The reply is `found` and not `third`: the result comes from the search, and the repetition
  // sends nothing.
  expect(await again()).toEqual({ status: 'accepted', reply: 'found', isEarlier: true });
  // The first order is no longer pending, so this is a new one, which the check rejects.
  expect(await again()).toMatchObject({ status: 'rejected', error: rejection });
});

test('stops searching for a lost order once it was cancelled, even if a check rejects the same order', async () => {
  const look = vi.fn<() => Observable<string | CancelledSince<string> | undefined>>(notThere);
  const attempt = (check: () => void) =>
    runSameChange(async (tools) => {
      await tools.check(check);
      return tools.send(() => lostResponse, look, { createsRecord: true });
    });
  const reject = () => {
    throw rejection;
  };
  const first = attempt(() => {});
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect((await first).status).toBe('unknown');
  // Resetting also clears the calls of the first attempt, so the count at the end covers only the
  // two repetitions.
  look.mockReset().mockReturnValue(of(new CancelledSince('gone')));
  expect(await attempt(reject)).toMatchObject({ status: 'rejected', error: rejection });
  expect(await attempt(reject)).toMatchObject({ status: 'rejected', error: rejection });
  // The first repetition finds the cancelled order, and the second no longer searches for it.
  expect(look).toHaveBeenCalledTimes(1);
});
