/*
 * Checks what a user change does to a running change and to the requests it has already sent. Most
 * tests hold a change at a chosen point with an observable that is silent or late, call
 * `notifyUserChange` there, and then compare the outcome and the number of requests. The last one
 * switches the user id instead, and compares the ids that the requests get.
 */
import { defer, delay, map, NEVER, type Observable, of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { change } from './change';
import { afterSearches, findNothing, lostResponse, runSameChange, setUpChanges } from './changesForTests';
import { noPrecondition } from './precondition';

setUpChanges();

test('does not report the outcome to the next user', async () => {
  const reportOutcome = vi.fn();
  // `NEVER` gives no answer, so only the user change can end this question.
  const outcome = runSameChange(({ askUser }) => askUser(NEVER), reportOutcome);
  notifyUserChange();
  expect(await outcome).toEqual({ status: 'stopped', done: 0 });
  expect(reportOutcome).not.toHaveBeenCalled();
});

test('does not send the remaining requests after a sign-out', async () => {
  const answer = new Subject<string>();
  const second = vi.fn(() => of('moved'));
  const outcome = runSameChange(async ({ send }) => {
    await send(() => answer, findNothing);
    return send(second, findNothing);
  });
  // Lets the first request start. A `Subject` doesn't replay, so an answer given before `send`
  // subscribes would be lost.
  await vi.advanceTimersByTimeAsync(0);
  notifyUserChange();
  answer.next('converted');
  // The response came after the sign-out but still counts, hence 1.
  expect(await outcome).toEqual({ status: 'stopped', done: 1 });
  expect(second).not.toHaveBeenCalled();
});

test('finds a pending request when the same user signs in again', async () => {
  const records: string[] = [];
  const outcomes: unknown[] = [];
  const withdraw = () =>
    change({
      lockKey: 'withdrawal',
      kind: 'wallet.withdraw',
      choice: { amount: '5' },
      precondition: noPrecondition('a test'),
      onOutcome: (end) => void outcomes.push(end),
      steps: (_, { send }) =>
        send(
          // The server stores the record immediately, but responds 8 seconds later.
          (id) =>
            defer(async () => records.push(id)).pipe(
              map(() => id),
              delay(8000),
            ),
          ({ id }) => of(records.find((one) => one === id)),
          { createsRecord: true },
        ),
    });
  const first = withdraw();
  await vi.advanceTimersByTimeAsync(1000);
  // Signs out, and in again.
  notifyUserChange();
  notifyUserChange();
  // The clock is now at 9 seconds, past the response at 8, which arrives in the new session.
  await vi.advanceTimersByTimeAsync(8000);
  expect(await first).toEqual({ status: 'stopped', done: 1 });
  await withdraw();
  // The single entry comes from the second change: the stopped one reported nothing, and its
  // request stayed pending to be found here.
  expect(outcomes).toEqual([{ status: 'accepted', reply: records[0], isEarlier: true }]);
  expect(records).toHaveLength(1);
});

test('keeps the pending requests of two users apart', async () => {
  const ids: string[] = [];
  const tapOf = (userId: string, reply: Observable<string>) => {
    setDependenciesForTests('http://localhost', { getUserId: () => of(userId) });
    const request = (id: string) => {
      ids.push(id);
      return reply;
    };
    return runSameChange((tools) => tools.send(request, findNothing));
  };
  const lost = tapOf('ann', lostResponse);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await lost).toEqual({ status: 'unknown', done: 0 });
  expect(await tapOf('bob', of('done'))).toEqual({ status: 'accepted', reply: 'done' });
  await tapOf('ann', of('done'));
  // Order of `ids`: Ann's lost request, Bob's, Ann's repeated one. Only Ann's two share an id.
  expect(ids[1]).not.toBe(ids[0]);
  expect(ids[2]).toBe(ids[0]);
});
