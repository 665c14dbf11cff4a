/*
 * Repeats changes after a lost response and judges by the request ids and the outcome how the
 * repetition was treated. In nearly every test a first attempt gets `lostResponse`, the clock
 * moves on by `afterSearches` until its searches have ended, and a second attempt with the same
 * lock key follows. The attempts are linked only by what the first one left behind, so their order
 * matters. An equal id means that the server can recognize the repetition, a different one that it
 * gets an independent request.
 */
import { type Observable, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { change } from './change';
import {
  afterMaxDelivery,
  afterSearches,
  answerDialogs,
  findNothing,
  found,
  lostResponse,
  notThere,
  runSameChange,
  setUpChanges,
  simulateRestart,
  unreadable,
} from './changesForTests';
import { noPrecondition } from './precondition';
import type { ChangeVariant } from './recovery/changeKinds';
import { pendingChangeStore } from './recovery/pendingChangeStore';
import { fingerprintOf } from './recovery/pendingRequests';

// The user repeats a change whose response was lost.

setUpChanges();

test('retries with the same id after an unknown outcome, and with a new one after success', async () => {
  const ids: string[] = [];
  const send = (reply: Observable<string>) =>
    runSameChange((tools) =>
      tools.send((id) => {
        ids.push(id);
        return reply;
      }, findNothing),
    );
  // Not awaited yet: the searches wait for timers, so the promise settles only after the clock has
  // been advanced.
  const first = send(lostResponse);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  expect(await send(of('done'))).toEqual({ status: 'accepted', reply: 'done' });
  // The second attempt was accepted, so no request is pending any more, and this one starts afresh
  // although the choice is the same.
  await send(of('done'));
  expect(ids[1]).toBe(ids[0]);
  expect(ids[2]).not.toBe(ids[0]);
});

interface Retry {
  title: string;
  /** What the server's records show before the retry. */
  look: () => Observable<string | undefined>;
  /** Milliseconds until the retry. */
  pause: number;
  /** The user's answer to the question whether to send the request again. */
  isConfirmed?: boolean;
  /**
   * Compared with `toMatchObject`, so a row names only the properties that tell its case from the
   * others.
   */
  outcome: object;
  /** Number of different request ids. */
  ids: number;
}

// "No result" has two meanings here. Soon after the first attempt, its request can still arrive,
// so only the same id prevents a second effect. After `afterMaxDelivery` it no longer can, so a
// new id is used.
test.each<Retry>([
  { title: 'soon after, and it succeeded', pause: 0, look: found, outcome: { isEarlier: true }, ids: 1 },
  {
    title: 'soon after, without a result: same id',
    pause: 0,
    look: notThere,
    outcome: { reply: 'new' },
    ids: 1,
  },
  {
    title: 'soon after, and the records fail to load',
    pause: 0,
    look: unreadable,
    outcome: { status: 'unknown' },
    ids: 1,
  },
  {
    title: 'much later, and it succeeded',
    pause: afterMaxDelivery,
    look: found,
    outcome: { isEarlier: true },
    ids: 1,
  },
  {
    title: 'much later, without a result: new id',
    pause: afterMaxDelivery,
    look: notThere,
    outcome: { reply: 'new' },
    ids: 2,
  },
  {
    title: 'much later, unreadable, user confirms',
    pause: afterMaxDelivery,
    look: unreadable,
    isConfirmed: true,
    outcome: { reply: 'new' },
    ids: 2,
  },
  {
    title: 'much later, unreadable, user declines',
    pause: afterMaxDelivery,
    look: unreadable,
    isConfirmed: false,
    outcome: { status: 'stopped' },
    ids: 1,
  },
])(
  'repeating a request without a response $title',
  async ({ pause, look, isConfirmed, outcome, ids: idCount }) => {
    if (isConfirmed !== undefined) answerDialogs(isConfirmed);
    const ids = new Set<string>();
    // Has to be `notThere` at first, or the first attempt would find its result and leave nothing
    // to retry. The request gets `() => lookNow()` instead of the function itself, because a retry
    // repeats the search of the first attempt, which would otherwise stay at `notThere`.
    let lookNow = notThere;
    const tap = (reply: Observable<string>) =>
      runSameChange(({ send }) =>
        send(
          (id) => {
            ids.add(id);
            return reply;
          },
          () => lookNow(),
        ),
      );
    const first = tap(lostResponse);
    await vi.advanceTimersByTimeAsync(afterSearches);
    expect(await first).toEqual({ status: 'unknown', done: 0 });
    await vi.advanceTimersByTimeAsync(pause);
    lookNow = look;
    const second = await tap(of('new'));
    expect(second).toMatchObject(outcome);
    // One id can mean a repetition with the same id or no second request at all. The outcome
    // separates them: the reply "new" can only come from a second request.
    expect(ids.size).toBe(idCount);
  },
);

test('sends nothing while the result of an earlier request can not be read', async () => {
  const request = vi.fn(() => lostResponse);
  const tap = () => runSameChange(({ send }) => send(request, () => throwError(() => new Error('no list'))));
  const first = tap();
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  expect(await tap()).toEqual({ status: 'unknown', done: 0 });
  // Both taps end with the same outcome, so only the number of calls shows that the second one
  // stopped before sending.
  expect(request).toHaveBeenCalledTimes(1);
});

// Another device can undo a change whose response was lost. The server then repeats its response to the same id, and does nothing.
// It has records of comments, but none of reports ("bot.report").
test.each<[string, ChangeVariant, () => Observable<string | undefined>, string]>([
  ['unknown if records show no effect', 'community.comment', notThere, 'unknown'],
  ['accepted if records show the effect', 'community.comment', found, 'accepted'],
  ['accepted if the records fail to load', 'community.comment', unreadable, 'accepted'],
  ['accepted if there are no records', 'bot.report', notThere, 'accepted'],
])('the outcome of an accepted retry is %s', async (_, kind, lookAfterRetry, status) => {
  const ids: string[] = [];
  let look = notThere;
  const write = async (reply: Observable<string>) => {
    const outcome = change({
      lockKey: 'comment',
      kind,
      choice: 'Thanks',
      precondition: noPrecondition('a test'),
      onOutcome: vi.fn(),
      steps: (_choice, { send }) =>
        send(
          (id) => {
            ids.push(id);
            return reply;
          },
          () => look(),
        ),
    });
    // Gives a retry time to search and to send before the records change. Its first search must
    // still find nothing, or it would take the earlier result instead of repeating the request.
    await vi.advanceTimersByTimeAsync(100);
    // Two ids mean that the retry has been sent, so from here on the records show what the row
    // describes. In the first attempt there is one id, and they stay empty.
    look = ids.length > 1 ? lookAfterRetry : notThere;
    await vi.advanceTimersByTimeAsync(afterSearches);
    return outcome;
  };
  await write(lostResponse);
  // The "unknown" of the first row doesn't come from a lost response: the server has answered
  // "sent", but the search for the effect found nothing.
  expect((await write(of('sent'))).status).toBe(status);
  await write(of('sent'));
  // In each case, the retry is resolved, so the next attempt is a new request.
  expect([ids[1] === ids[0], ids[2] === ids[0]]).toEqual([true, false]);
});

// With the same id, the server would only repeat its response. If another device had set 5 after
// the first attempt, the user would read that 10 was accepted while 5 stayed in force.
test('repeats a setting with a new id, as another device may have replaced it since', async () => {
  const ids = new Set<string>();
  const set = (level: number, answer: Observable<string>) =>
    change({
      lockKey: 'pair',
      kind: 'futures.leverage',
      choice: level,
      precondition: noPrecondition('a test'),
      onOutcome: vi.fn(),
      steps: (_choice, { send }) =>
        send((id) => {
          ids.add(id);
          return answer;
        }, findNothing),
    });
  const first = set(10, lostResponse);
  await vi.advanceTimersByTimeAsync(afterSearches);
  await first;
  expect((await set(10, of('done'))).status).toBe('accepted');
  expect(ids.size).toBe(2);
});

test('a retry compares with the state before the first attempt', async () => {
  let held = 1;
  const request = vi.fn(() => lostResponse);
  const add = () => {
    // Each attempt remembers its own starting point: 1 for the first, 2 for the second. The search
    // of the second would compare 2 with 2, find nothing, and lead to another request.
    const before = held;
    return runSameChange(({ send }) => send(request, () => of(held > before ? held : undefined)));
  };
  const first = add();
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  // The first request takes effect only after its searches have ended.
  held = 2;
  // The retry repeats the search of the first attempt, which compares with 1, and sends nothing: `isEarlier`.
  expect(await add()).toEqual({ status: 'accepted', reply: 2, isEarlier: true });
  expect(request).toHaveBeenCalledTimes(1);
});

test('a retry finds the earlier request even if a step before it is no longer needed', async () => {
  const add = (hasConflict: boolean, look: typeof notThere) =>
    runSameChange(async ({ send }) => {
      // Steps are counted separately for each name, so "add" is the first of its name with or
      // without "clear" before it. A common count would make it the second step, then the first,
      // and the retry would miss it.
      if (hasConflict) await send(() => of('gone'), notThere, { name: 'clear' });
      return send(() => lostResponse, look, { name: 'add' });
    });
  const first = add(true, notThere);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await first).toEqual({ status: 'unknown', done: 1 });
  // Without this, the retry would repeat the search of the first attempt, which is `notThere`, and
  // never use `found`.
  simulateRestart();
  const second = add(false, found);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await second).toEqual({ status: 'accepted', reply: 'found', isEarlier: true });
});

test('a retry keeps the id if only a value outside of `dedupeBy` has changed', async () => {
  const ids: string[] = [];
  const buy = (price: number, reply: Observable<string>) =>
    change({
      lockKey: 'order',
      kind: 'bot.create',
      choice: { amount: '1', price },
      precondition: noPrecondition('a test'),
      // Only the amount decides whether this is the same order. The price moves from 60000 to
      // 60001 between the taps, which would otherwise make the retry a new request.
      dedupeBy: ({ amount }) => amount,
      onOutcome: vi.fn(),
      steps: (_, { send }) =>
        send((id) => {
          ids.push(id);
          return reply;
        }, findNothing),
    });
  const first = buy(60_000, lostResponse);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  await buy(60_001, of('done'));
  expect(ids[1]).toBe(ids[0]);
});

test('sends another choice after an unknown outcome as a new request', async () => {
  const sent: string[] = [];
  // `earlier` is what a search of the records finds: nothing for the first withdrawal, "of 1" for
  // the second.
  const withdraw = (amount: string, reply: Observable<string>, earlier?: string) =>
    change({
      lockKey: 'withdrawal',
      kind: 'wallet.withdraw',
      choice: { amount },
      precondition: noPrecondition('a test'),
      onOutcome: vi.fn(),
      steps: (chosen, { send }) =>
        send(
          () => {
            sent.push(chosen.amount);
            return reply;
          },
          () => of(earlier),
        ),
    });
  const first = withdraw('1', lostResponse);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  // A search would find the first withdrawal, which must not count as the second one.
  expect(await withdraw('2', of('of 2'), 'of 1')).toEqual({ status: 'accepted', reply: 'of 2' });
  // Had the second choice been taken for a retry, its reply would be "of 1", and only "1" would be
  // in this list.
  expect(sent).toEqual(['1', '2']);
});

test('asks before repeating a request that an older version of the app has stored', async () => {
  // That version had other kinds of changes (`what`). `step` "0" is the first request of a change.
  const sent = {
    id: 'earlier',
    since: Date.now(),
    time: Date.now(),
    what: 'close',
    chosen: fingerprintOf({}),
    step: '0',
  };
  const send = vi.fn(() => of('done'));
  // The search would find a result, but the user is asked all the same, as a match doesn't prove
  // that the stored request is this change.
  const press = () => runSameChange((tools) => tools.send(send, found));
  await pendingChangeStore.set('bot/1/', JSON.stringify([sent]));
  answerDialogs(false);
  // Declining ends the change before the stored request is touched, so the next press finds it and
  // asks again.
  expect(await press()).toMatchObject({ status: 'stopped' });
  expect(send).not.toHaveBeenCalled();
  answerDialogs(true);
  expect(await press()).toMatchObject({ status: 'accepted' });
  expect(pendingChangeStore.get('bot/1/')).toBeUndefined();
});
