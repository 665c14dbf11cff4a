/*
 * Checks what becomes of a change whose first attempt has an unknown outcome when a later attempt
 * is rejected or cancelled. Each test repeats the change with `runSameChange`, and passes `send`
 * two functions: one sends the request, the other searches for its result. Replacing `look`
 * between or during attempts decides what a search finds. Time is faked, so the clock must advance
 * before the result of a lost attempt is awaited.
 */
import { EMPTY, type Observable, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { minute } from '@/network/clock/spans';
import {
  afterSearches,
  found,
  lostResponse,
  notThere,
  rejection,
  runSameChange,
  setUpChanges,
  unreadable,
} from './changesForTests';

// The user repeats a change whose response was lost, and the server rejects the repetition.

setUpChanges();

test('accepts a retry that is rejected because the first attempt has succeeded meanwhile', async () => {
  let look: () => Observable<string | undefined> = notThere;
  const buy = (reply: Observable<string>) =>
    runSameChange(({ send }) =>
      send(
        () => reply,
        () => look(),
      ),
    );
  const first = buy(lostResponse);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  // `throwError` calls this function on subscription, so the purchase turns up only once the retry
  // is sent. A search before that still finds nothing.
  const rejectOnceBought = throwError(() => {
    look = () => of('bought');
    return rejection;
  });
  expect(await buy(rejectOnceBought)).toEqual({ status: 'accepted', reply: 'bought', isEarlier: true });
});

test.each<[string, Observable<string>, string]>([
  ['was rejected', throwError(() => rejection), 'rejected'],
  ['was cancelled during verification', EMPTY, 'stopped'],
])('finds the first attempt after a retry that %s', async (_, reply, expected) => {
  const request = vi.fn<() => Observable<string>>(() => lostResponse);
  let look = notThere;
  const buy = () => runSameChange(({ send }) => send(request, () => look()));
  const first = buy();
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  request.mockReturnValue(reply);
  expect((await buy()).status).toBe(expected);
  look = found;
  expect(await buy()).toEqual({ status: 'accepted', reply: 'found', isEarlier: true });
  // The calls are the first attempt and the retry. The third attempt found the earlier result and
  // sent nothing.
  expect(request).toHaveBeenCalledTimes(2);
});

test.each([
  ['without a result', notThere],
  ['with unreadable records', unreadable],
])(
  'a rejected retry does not extend the time in which the first attempt can arrive: %s',
  async (_, lookAfterRejection) => {
    const ids = new Set<string>();
    let look: () => Observable<string | undefined> = notThere;
    const buy = (reply: Observable<string>) =>
      runSameChange(({ send }) =>
        send(
          (id) => {
            ids.add(id);
            return reply;
          },
          () => look(),
        ),
      );
    const first = buy(lostResponse);
    await vi.advanceTimersByTimeAsync(6 * minute);
    await first;
    const retry = buy(
      throwError(() => {
        look = lookAfterRejection;
        return rejection;
      }),
    );
    // The first attempt is now 12 minutes old, the retry only 6. If the retry had restarted the
    // period, the last purchase would still reuse the old id.
    await vi.advanceTimersByTimeAsync(6 * minute);
    await retry;
    // The first attempt can still arrive, so the retry has the same id.
    expect(ids.size).toBe(1);
    // From here both cases are alike: the search works and finds nothing.
    look = notThere;
    // After 12 minutes, it no longer can, so this is a new request.
    expect(await buy(of('bought'))).toEqual({ status: 'accepted', reply: 'bought' });
    expect(ids.size).toBe(2);
  },
);
