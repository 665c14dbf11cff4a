import { defer, delay, EMPTY, map, NEVER, type Observable, of, Subject, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { registerRouter } from '@/base/route/currentPage';
import * as persistentNotices from '@/component/alert/showPersistentNotice';
import * as toasts from '@/component/toast/toasts';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { isBusy, setBusy } from './busy';
import { CancelledSince, change, type ChangeTools, VerifiedRequest } from './change';
import { noPrecondition } from './precondition';
import type { ChangeVariant } from './recovery/changeKinds';
import { findCreatedRecord } from './recovery/findCreatedRecord';
import { forgetPendingChanges } from './recovery/lostResponsesForTests';
import { pendingChangeStore } from './recovery/pendingChangeStore';
import { fingerprintOf } from './recovery/pendingRequests';

// The last search for a lost result starts after 8.5 seconds, so most tests advance the time by 9 seconds.
const lostResponse = throwError(() => ({ code: -1, isUnknown: true }));
/** Milliseconds after which a sent request can no longer arrive. */
const afterMaxDelivery = 11 * minute;
/** The user's answer to all confirmation dialogs. */
const answers = vi.hoisted(() => ({ isConfirmed: true }));
vi.mock('@/component/alert/AlertOb', () => ({
  AlertOb: () => of(answers.isConfirmed),
}));
const rejection = { code: 7, message: 'no' };
const findNothing = () => of(undefined);

beforeEach(() => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost');
  forgetPendingChanges();
});
afterEach(() => {
  vi.unstubAllGlobals();
  registerRouter(undefined);
  vi.useRealTimers();
});

/** Runs a change with the given steps. All calls make the same choice: after an unknown outcome, the next one is a retry. */
const close = <Reply>(steps: (tools: ChangeTools) => Promise<Reply>, reportOutcome = vi.fn()) =>
  change({
    lockKey: 'bot/1',
    kind: 'futures.close',
    choice: {},
    precondition: noPrecondition('a test'),
    onOutcome: reportOutcome,
    steps: (_, tools) => steps(tools),
  });

test('ignores a second tap during a change, and accepts taps again afterwards', async () => {
  const answer = new Subject<string>();
  const request = vi.fn(() => answer);
  const first = close(({ send }) => send(request, findNothing));
  // `done` is the number of requests that succeeded.
  expect(await close(({ send }) => send(request, findNothing))).toEqual({ status: 'stopped', done: 0 });
  await vi.advanceTimersByTimeAsync(0);
  answer.next('closed');
  expect(await first).toEqual({ status: 'accepted', reply: 'closed' });
  expect(request).toHaveBeenCalledTimes(1);
  expect(isBusy('bot/1')).toBe(false);
});

test('searches for the result after a lost response instead of sending the request again', async () => {
  const request = vi.fn((_id: string) => lostResponse);
  const looks = [undefined, 'found'];
  const outcome = close(({ send }) => send(request, () => of(looks.shift())));
  await vi.advanceTimersByTimeAsync(3000);
  expect(await outcome).toEqual({ status: 'accepted', reply: 'found' });
  expect(request).toHaveBeenCalledTimes(1);
});

test('shows a toast while a response is slow, and hides it once it arrives', async () => {
  const hideToast = vi.fn();
  const showToast = vi.spyOn(toasts, 'showToast').mockReturnValue(hideToast);
  const answer = new Subject<string>();
  const outcome = close(({ send }) => send(() => answer, findNothing));
  await vi.advanceTimersByTimeAsync(3000);
  expect(showToast).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(30_000);
  expect(showToast).toHaveBeenCalledTimes(1);
  expect(hideToast).not.toHaveBeenCalled();
  answer.next('closed');
  await outcome;
  expect(hideToast).toHaveBeenCalled();
});

test("shows no such toast during the verification, while the exchange waits for the user's captcha", async () => {
  const showToast = vi.spyOn(toasts, 'showToast').mockReturnValue(vi.fn());
  showToast.mockClear();
  const [verification, answer] = [new Subject<VerifiedRequest<string>>(), new Subject<string>()];
  const outcome = close(({ send }) =>
    send<string>(() => verification, findNothing, { startsWithVerification: true }),
  );
  await vi.advanceTimersByTimeAsync(30_000);
  expect(showToast).not.toHaveBeenCalled();
  verification.next(new VerifiedRequest(() => answer));
  await vi.advanceTimersByTimeAsync(30_000);
  expect(showToast).toHaveBeenCalledTimes(1);
  answer.next('closed');
  await outcome;
});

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
  expect(await close((tools) => tools.send(send, findNothing))).toMatchObject({
    status: 'rejected',
    done: 0,
  });
  expect(send).not.toHaveBeenCalled();
  held.clear();
  expect(await close((tools) => tools.send(send, findNothing))).toMatchObject({ status: 'accepted' });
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

test('retries with the same id after an unknown outcome, and with a new one after success', async () => {
  const ids: string[] = [];
  const send = (reply: Observable<string>) =>
    close((tools) =>
      tools.send((id) => {
        ids.push(id);
        return reply;
      }, findNothing),
    );
  const first = send(lostResponse as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  expect(await send(of('done'))).toEqual({ status: 'accepted', reply: 'done' });
  await send(of('done'));
  expect(ids[1]).toBe(ids[0]);
  expect(ids[2]).not.toBe(ids[0]);
});

test('keeps the pending requests of two users apart', async () => {
  const ids: string[] = [];
  const tapOf = (userId: string, reply: Observable<string>) => {
    setDependenciesForTests('http://localhost', { getUserId: () => of(userId) });
    const request = (id: string) => {
      ids.push(id);
      return reply;
    };
    return close((tools) => tools.send(request, findNothing));
  };
  const lost = tapOf('ann', lostResponse);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await lost).toEqual({ status: 'unknown', done: 0 });
  expect(await tapOf('bob', of('done'))).toEqual({ status: 'accepted', reply: 'done' });
  await tapOf('ann', of('done'));
  expect(ids[1]).not.toBe(ids[0]);
  expect(ids[2]).toBe(ids[0]);
});

test('sends nothing while the result of an earlier request can not be read', async () => {
  const request = vi.fn(() => lostResponse);
  const tap = () => close(({ send }) => send(request, () => throwError(() => new Error('no list'))));
  const first = tap();
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  expect(await tap()).toEqual({ status: 'unknown', done: 0 });
  expect(request).toHaveBeenCalledTimes(1);
});

test('a retry compares with the state before the first attempt', async () => {
  let held = 1;
  const request = vi.fn(() => lostResponse);
  const add = () => {
    const before = held;
    return close(({ send }) => send(request, () => of(held > before ? held : undefined)));
  };
  const first = add();
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  held = 2;
  // The retry repeats the search of the first attempt, which compares with 1, and sends nothing: `isEarlier`.
  expect(await add()).toEqual({ status: 'accepted', reply: 2, isEarlier: true });
  expect(request).toHaveBeenCalledTimes(1);
});

test('does not match the record of an accepted request with an identical later one', async () => {
  const orders: { id: string; own: string; time: number; amount: string }[] = [];
  // Names of the fields in `orders`. `own` is for the request's id, which this server doesn't store.
  const marks = { id: 'id', requestId: 'own', time: 'time' } as const;
  const buy = (reply: Observable<string>) =>
    close(({ send }) =>
      send(
        () => reply,
        (sent) => of(findCreatedRecord(orders, sent, marks, { amount: '1' })?.id),
      ),
    );
  orders.push({ id: '7', own: '', time: Date.now(), amount: '1' });
  expect(await buy(of('7'))).toMatchObject({ status: 'accepted' });
  const second = buy(lostResponse as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await second).toEqual({ status: 'unknown', done: 0 });
});

// Results of a search for the record of an earlier request.
const notThere = () => of<string | undefined>(undefined);
const unreadable = () => throwError(() => new Error('no list'));
const found = () => of('found');

// Columns: title, milliseconds until the retry, result of the search before it, and whether the user confirms to send it again.
// `end` is the outcome of the retry, `ids` the number of different request ids.
test.each<[string, number, () => Observable<string | undefined>, boolean, object]>([
  ['soon after, and it succeeded', 0, found, true, { end: { isEarlier: true }, ids: 1 }],
  ['soon after, without a result: same id', 0, notThere, true, { end: { reply: 'new' }, ids: 1 }],
  ['soon after, and the records fail to load', 0, unreadable, true, { end: { status: 'unknown' }, ids: 1 }],
  ['much later, and it succeeded', afterMaxDelivery, found, true, { end: { isEarlier: true }, ids: 1 }],
  [
    'much later, without a result: new id',
    afterMaxDelivery,
    notThere,
    true,
    { end: { reply: 'new' }, ids: 2 },
  ],
  [
    'much later, unreadable, user confirms',
    afterMaxDelivery,
    unreadable,
    true,
    { end: { reply: 'new' }, ids: 2 },
  ],
  [
    'much later, unreadable, user declines',
    afterMaxDelivery,
    unreadable,
    false,
    { end: { status: 'stopped' }, ids: 1 },
  ],
])('repeating a request without a response %s', async (_, pause, look, isConfirmed, expected) => {
  answers.isConfirmed = isConfirmed;
  const ids = new Set<string>();
  let lookNow = notThere;
  const tap = (reply: Observable<string>) =>
    close(({ send }) =>
      send(
        (id) => {
          ids.add(id);
          return reply;
        },
        () => lookNow(),
      ),
    );
  const first = tap(lostResponse as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  await vi.advanceTimersByTimeAsync(pause);
  lookNow = look;
  const second = await tap(of('new'));
  expect({ end: second, ids: ids.size }).toMatchObject(expected);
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
    await vi.advanceTimersByTimeAsync(100);
    look = ids.length > 1 ? lookAfterRetry : notThere;
    await vi.advanceTimersByTimeAsync(9000);
    return outcome;
  };
  await write(lostResponse as Observable<string>);
  expect((await write(of('sent'))).status).toBe(status);
  await write(of('sent'));
  // In each case, the retry is resolved, so the next attempt is a new request.
  expect([ids[1] === ids[0], ids[2] === ids[0]]).toEqual([true, false]);
});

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
  const first = set(10, lostResponse as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  await first;
  expect((await set(10, of('done'))).status).toBe('accepted');
  expect(ids.size).toBe(2);
});

// The last column is the number of different request ids, including that of the other change.
test.each([
  ['is repeated if the user confirms', true, { status: 'accepted', reply: 'done' }, 3],
  ['is not repeated if the user declines', false, { status: 'stopped', done: 0 }, 2],
])(
  'a change that succeeded without a response, and was followed by another one, %s',
  async (_, isConfirmed, expected, sent) => {
    answers.isConfirmed = isConfirmed;
    const ids = new Set<string>();
    let look = notThere;
    const set = (what: ChangeVariant, range: string, reply: Observable<string>) =>
      change({
        lockKey: 'bot/1',
        kind: what,
        choice: range,
        precondition: noPrecondition('a test'),
        onOutcome: vi.fn(),
        steps: (_choice, { send }) =>
          send(
            (id) => {
              ids.add(id);
              return reply;
            },
            () => look(),
          ),
      });
    const first = set('bot.change/adjust', '1-2', lostResponse as Observable<string>);
    await vi.advanceTimersByTimeAsync(9000);
    await first;
    await set('bot.change/stop', '3', of('done'));
    look = found;
    expect(await set('bot.change/adjust', '1-2', of('done'))).toEqual(expected);
    expect(ids.size).toBe(sent);
    // A confirmed repetition also removes the earlier request from the pending ones.
    expect(pendingChangeStore.get('bot/1/') === undefined).toBe(isConfirmed);
  },
);

// The last column is the number of different request ids, including that of the other order.
test.each<[string, () => Observable<string | undefined>, boolean, object, number]>([
  ['same id while it can still arrive', notThere, true, { status: 'accepted', reply: 'new' }, 2],
  ['new order if it exists and the user confirms', found, true, { status: 'accepted', reply: 'new' }, 3],
  ['nothing if it exists and the user declines', found, false, { status: 'stopped' }, 2],
  ['nothing if the records fail to load', unreadable, true, { status: 'unknown' }, 2],
  ['too late to arrive: new order', notThere, true, { status: 'accepted', reply: 'new' }, 3],
])('repeating an order without a response after another one was accepted: %s', async (...row) => {
  const [name, lookLater, isConfirmed, expected, orders] = row;
  answers.isConfirmed = isConfirmed;
  const ids = new Set<string>();
  let look = notThere;
  const buy = (amount: number, reply: Observable<string>) =>
    change({
      lockKey: 'order',
      kind: 'spot.create',
      choice: amount,
      precondition: noPrecondition('a test'),
      onOutcome: vi.fn(),
      steps: (_choice, { send }) =>
        send(
          (id) => {
            ids.add(id);
            return reply;
          },
          () => look(),
          { createsRecord: true },
        ),
    });
  const first = buy(1, lostResponse as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect((await first).status).toBe('unknown');
  await buy(2, of('second'));
  if (name.startsWith('too late')) await vi.advanceTimersByTimeAsync(afterMaxDelivery);
  look = lookLater;
  expect(await buy(1, of('new'))).toMatchObject(expected);
  expect(ids.size).toBe(orders);
});

// The number is the time until the outcome, in milliseconds. Searches start after 0.5, 2.5 and 8.5 seconds, or after the pause
// that the server asks for, but within 15 seconds. After 20 seconds, the outcome is unknown.
test.each<[string, object, () => Observable<string | undefined>, number, string]>([
  ['all searches hang', {}, () => NEVER, 20_000, 'unknown'],
  ['only the first search hangs', {}, vi.fn(found).mockReturnValueOnce(NEVER), 2600, 'accepted'],
  ['the server asks for a short pause', { retryAfter: 5000 }, found, 5100, 'accepted'],
  ['the server asks for too long a pause', { retryAfter: minute }, found, 15_000, 'accepted'],
])(
  'limits the time of the search after a lost response: %s',
  async (_, errorFields, look, time, expected) => {
    const outcome = vi.fn();
    const lost = throwError(() => ({ code: 503, isUnknown: true, ...errorFields }));
    void close(({ send }) => send(() => lost, look)).then(outcome);
    await vi.advanceTimersByTimeAsync(time - 200);
    expect(outcome).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(300);
    expect(outcome).toHaveBeenCalledWith(expect.objectContaining({ status: expected }));
  },
);

test('accepts a retry that is rejected because the first attempt has succeeded meanwhile', async () => {
  const replies = [lostResponse, throwError(() => rejection)];
  // The three searches for the first attempt and one before the retry find nothing.
  const looks = [undefined, undefined, undefined, undefined, 'bought'];
  const buy = () =>
    close(({ send }) =>
      send(
        () => replies.shift()!,
        () => of(looks.shift()),
      ),
    );
  const first = buy();
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  expect(await buy()).toEqual({ status: 'accepted', reply: 'bought', isEarlier: true });
});

test.each<[string, Observable<string>, string]>([
  ['was rejected', throwError(() => rejection), 'rejected'],
  ['was cancelled during verification', EMPTY, 'stopped'],
])('finds the first attempt after a retry that %s', async (_, reply, expected) => {
  const request = vi.fn(() => lostResponse as Observable<string>);
  let look = notThere;
  const buy = () => close(({ send }) => send(request, () => look()));
  const first = buy();
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  request.mockReturnValue(reply);
  expect((await buy()).status).toBe(expected);
  look = found;
  expect(await buy()).toEqual({ status: 'accepted', reply: 'found', isEarlier: true });
  expect(request).toHaveBeenCalledTimes(2);
});

test.each([
  ['without a result', 'notThere'],
  ['with unreadable records', 'unreadable'],
])(
  'a rejected retry does not extend the time in which the first attempt can arrive: %s',
  async (_, lookNow) => {
    const ids = new Set<string>();
    // In the second case, the records can't be read once the retry was rejected.
    let isRejected = false;
    const buy = async (reply: Observable<string>) => {
      const outcome = close(({ send }) =>
        send(
          (id) => {
            ids.add(id);
            return reply;
          },
          () => (isRejected && lookNow === 'unreadable' ? unreadable() : notThere()),
        ),
      );
      // Two attempts take longer than the first request can take to arrive.
      await vi.advanceTimersByTimeAsync(6 * minute);
      isRejected = false;
      return outcome;
    };
    await buy(lostResponse as Observable<string>);
    await buy(
      throwError(() => {
        isRejected = true;
        return rejection;
      }),
    );
    expect(ids.size).toBe(1);
    expect(await buy(of('bought'))).toEqual({ status: 'accepted', reply: 'bought' });
    expect(ids.size).toBe(2);
  },
);

test('stops searching for a lost order once it was cancelled, even if a check rejects the same order', async () => {
  const look = vi.fn<() => Observable<string | CancelledSince<string> | undefined>>(notThere);
  const buy = (check: () => void) =>
    close(async (tools) => {
      await tools.check(check);
      return tools.send(() => lostResponse as Observable<string>, look, { createsRecord: true });
    });
  const reject = () => {
    throw rejection;
  };
  const first = buy(() => {});
  await vi.advanceTimersByTimeAsync(9000);
  expect((await first).status).toBe('unknown');
  look.mockReset().mockReturnValue(of(new CancelledSince('gone')));
  expect(await buy(reject)).toMatchObject({ status: 'rejected', error: rejection });
  expect(await buy(reject)).toMatchObject({ status: 'rejected', error: rejection });
  expect(look).toHaveBeenCalledTimes(1);
});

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
          () => lostResponse as Observable<number>,
          () => of(leverage === level ? level : undefined),
        ),
    });
  const lose = async (level: number) => {
    const outcome = set(level);
    await vi.advanceTimersByTimeAsync(9000);
    expect((await outcome).status).toBe('unknown');
  };
  await lose(10);
  await lose(20);
  // The first request has succeeded. The second one can still arrive, and replace the setting.
  leverage = 10;
  expect(await set(10)).toEqual({ status: 'accepted', reply: 10, isEarlier: true });
  expect(showNotice).toHaveBeenCalledExactlyOnceWith('change_rival', 'pair');
  // The second request has arrived.
  leverage = 20;
  await vi.advanceTimersByTimeAsync(9000);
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
  const lost = set('wide', lostResponse as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect((await lost).status).toBe('unknown');
  range = 'wide';
  expect((await set('narrow', of('narrow'))).status).toBe('accepted');
  await vi.advanceTimersByTimeAsync(minute);
  expect(showNotice).not.toHaveBeenCalled();
});

test('a change that is repeated after another one is compared with the state right before it', async () => {
  answers.isConfirmed = true;
  let held = 1;
  const request = vi.fn(() => lostResponse);
  const add = async () => {
    const before = held;
    const outcome = close(({ send }) => send(request, () => of(held > before ? held : undefined)));
    await vi.advanceTimersByTimeAsync(9000);
    return outcome;
  };
  await add();
  held = 2;
  // After another accepted change, the user is asked whether to repeat the first one, and confirms.
  await change({
    lockKey: 'bot/1',
    kind: 'bot.set/stop',
    choice: 3,
    precondition: noPrecondition('a test'),
    steps: (_, { send }) => send(() => of('done'), notThere),
  });
  expect(await add()).toEqual({ status: 'unknown', done: 0 });
  // The second request has added nothing. Compared with the amount before the first one, it would seem to have succeeded.
  expect(await add()).toEqual({ status: 'unknown', done: 0 });
  expect(request).toHaveBeenCalledTimes(3);
});

test.each<[string, () => Observable<string | undefined>, object]>([
  ['it succeeded', found, { status: 'accepted', reply: 'found', isEarlier: true }],
  ['it never arrived', notThere, { status: 'rejected', error: rejection, done: 0 }],
  ['the records fail to load', unreadable, { status: 'unknown', done: 0 }],
])('searches for an earlier request if a check fails: %s', async (_, look, expected) => {
  const request = vi.fn(() => lostResponse);
  const question = vi.fn(() => of(true));
  const reduce = (check: () => void, lookNow: typeof look) =>
    close(async (tools) => {
      await tools.check(check);
      await tools.check(() => ({ about: 'risk', ask: question }));
      return tools.send(request, lookNow);
    });
  const reject = () => {
    throw rejection;
  };
  // Without an earlier request, there is no search.
  expect(await reduce(reject, found)).toEqual({ status: 'rejected', error: rejection, done: 0 });
  const first = reduce(() => {}, notThere);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  // Simulates a restart of the app.
  notifyUserChange();
  expect(await reduce(reject, look)).toEqual(expected);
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
        return tools.send(() => reply, look, { createsRecord: true });
      },
    });
  const first = buy(1, lostResponse as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect((await first).status).toBe('unknown');
  await buy(2, of('second'));
  // Simulates a restart of the app.
  notifyUserChange();
  const again = () =>
    buy(1, of('third'), found, () => {
      throw rejection;
    });
  expect(await again()).toEqual({ status: 'accepted', reply: 'found', isEarlier: true });
  // The first order is no longer pending, so this is a new one, which the check rejects.
  expect(await again()).toMatchObject({ status: 'rejected', error: rejection });
});

test('a retry finds the earlier request even if a step before it is no longer needed', async () => {
  const add = (hasConflict: boolean, look: typeof notThere) =>
    close(async ({ send }) => {
      if (hasConflict) await send(() => of('gone'), notThere, { name: 'clear' });
      return send(() => lostResponse as Observable<string>, look, { name: 'add' });
    });
  const first = add(true, notThere);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ status: 'unknown', done: 1 });
  // Simulates a restart of the app.
  notifyUserChange();
  const second = add(false, found);
  await vi.advanceTimersByTimeAsync(9000);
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
      dedupeBy: ({ amount }) => amount,
      onOutcome: vi.fn(),
      steps: (_, { send }) =>
        send((id) => {
          ids.push(id);
          return reply;
        }, findNothing),
    });
  const first = buy(60_000, lostResponse as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  await buy(60_001, of('done'));
  expect(ids[1]).toBe(ids[0]);
});

test('sends another choice after an unknown outcome as a new request', async () => {
  const sent: string[] = [];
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
  const first = withdraw('1', lostResponse as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ status: 'unknown', done: 0 });
  // A search would find the first withdrawal, which must not count as the second one.
  expect(await withdraw('2', of('of 2'), 'of 1')).toEqual({ status: 'accepted', reply: 'of 2' });
  expect(sent).toEqual(['1', '2']);
});

test.each<[string, (tools: ChangeTools) => Promise<unknown>, object]>([
  ['stops if the user declines', ({ askUser }) => askUser(of(false)), { status: 'stopped', done: 0 }],
  ['stops if the user closes the question', ({ askUser }) => askUser(EMPTY), { status: 'stopped', done: 0 }],
  [
    'stops if the user leaves the verification of a request',
    ({ send }) => send(() => EMPTY, findNothing),
    { status: 'stopped', done: 0 },
  ],
  [
    'ends with the error of a rejected request',
    ({ send }) => send(() => throwError(() => rejection), findNothing),
    { status: 'rejected', error: rejection, done: 0 },
  ],
  [
    'counts the accepted requests before a rejected one',
    async ({ send }) => {
      await send(() => of(1), findNothing);
      return send(() => throwError(() => rejection), findNothing);
    },
    { status: 'rejected', error: rejection, done: 1 },
  ],
  [
    'repeats a rejected request with the answer of the user',
    ({ send }) =>
      send((_, answer) => (answer ? of(answer) : throwError(() => rejection)), findNothing, {
        answerTo: () => of('code'),
      }),
    { status: 'accepted', reply: 'code' },
  ],
])('%s', async (_, steps, expected) => {
  expect(await close(steps)).toEqual(expected);
});

// Navigation states: pages on top of each other, and a page with tabs.
const stack = (...keys: string[]) => ({ type: 'stack', routes: keys.map((key) => ({ key })) });
const tabs = (index: number, ...routes: object[]) => ({
  type: 'stack',
  routes: [{ key: 'main', state: { type: 'tab', index, routes } }],
});
const [spot, home] = [{ key: 'spot' }, { key: 'home' }];

test.each([
  ['after a switch to another tab', tabs(0, spot, home), tabs(1, spot, home), 'spot', 'home'],
  ['after going back', stack('home', 'spot'), stack('home'), 'spot', 'home'],
])('asks and sends nothing %s', async (_, before, after, page, other) => {
  let [state, key] = [before, page];
  const listeners = new Set<() => void>();
  const move = () => {
    [state, key] = [after, other];
    for (const listener of listeners) listener();
  };
  registerRouter({
    isReady: () => true,
    getCurrentRoute: () => ({ key }),
    getRootState: () => state,
    addListener: (_event, listener) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  });
  const left = { status: 'stopped', done: 0, isLeft: true };
  const question = vi.fn(() => of(true));
  // The user leaves while the change is still waiting.
  const late = close(({ askUser }) => askUser(NEVER));
  await vi.advanceTimersByTimeAsync(0);
  move();
  expect(await late).toEqual(left);
  [state, key] = [before, page];
  const next = close(async ({ askUser, send }) => {
    await send(() => of('checked'), findNothing);
    move();
    return askUser(defer(question));
  });
  expect(await next).toEqual({ ...left, done: 1 });
  expect(question).not.toHaveBeenCalled();
});

test('does not report the outcome to the next user', async () => {
  const reportOutcome = vi.fn();
  const outcome = close(({ askUser }) => askUser(NEVER), reportOutcome);
  notifyUserChange();
  expect(await outcome).toEqual({ status: 'stopped', done: 0 });
  expect(reportOutcome).not.toHaveBeenCalled();
});

test('does not send the remaining requests after a sign-out', async () => {
  const answer = new Subject<string>();
  const second = vi.fn(() => of('moved'));
  const outcome = close(async ({ send }) => {
    await send(() => answer, findNothing);
    return send(second, findNothing);
  });
  await vi.advanceTimersByTimeAsync(0);
  notifyUserChange();
  answer.next('converted');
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
  await vi.advanceTimersByTimeAsync(8000);
  expect(await first).toEqual({ status: 'stopped', done: 1 });
  await withdraw();
  expect(outcomes).toEqual([{ status: 'accepted', reply: records[0], isEarlier: true }]);
  expect(records).toHaveLength(1);
});

test('searches for the result if an accepted response lacks expected fields', async () => {
  const outcome = close(({ send }) =>
    send(
      () => of(null as unknown as { id: string }).pipe(map(({ id }) => id)),
      () => of('12'),
    ),
  );
  await vi.advanceTimersByTimeAsync(600);
  expect(await outcome).toEqual({ status: 'accepted', reply: '12' });
});

test('steps get the choice as it was at the tap', async () => {
  const choice = { amount: '1', to: { address: 'a' } };
  const outcome = change({
    lockKey: 'withdrawal',
    kind: 'wallet.withdraw',
    choice,
    precondition: noPrecondition('a test'),
    onOutcome: () => {},
    steps: async (frozen) => {
      choice.to.address = 'b';
      return frozen.to.address;
    },
  });
  expect(await outcome).toEqual({ status: 'accepted', reply: 'a' });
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
  const press = () => close((tools) => tools.send(send, found));
  await pendingChangeStore.set('bot/1/', JSON.stringify([sent]));
  answers.isConfirmed = false;
  expect(await press()).toMatchObject({ status: 'stopped' });
  expect(send).not.toHaveBeenCalled();
  answers.isConfirmed = true;
  expect(await press()).toMatchObject({ status: 'accepted' });
  expect(pendingChangeStore.get('bot/1/')).toBeUndefined();
});
