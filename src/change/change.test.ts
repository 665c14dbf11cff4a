import { defer, delay, EMPTY, map, NEVER, type Observable, of, Subject, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { secureStore } from '@/account/client/secureStore';
import { lendRouter } from '@/base/route/currentPage';
import * as reading from '@/component/alert/showPersistentNotice';
import * as toasts from '@/component/toast/toasts';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { reliesOnNothing } from './basis';
import { isBusy, setBusy } from './busy';
import { CancelledSince, change, type Tools } from './change';
import { findCreatedRecord } from './recovery/findCreatedRecord';
import { pendingChangeStore } from './recovery/pendingChangeStore';
import { fingerprintOf, isRequestUnresolved, resolvePendingRequest } from './recovery/pendingRequests';
import type { What } from './recovery/provenBy';

const lostAnswer = throwError(() => ({ code: -1, isUnknown: true }));
/** Longer than a request can be on its way. */
const later = 11 * minute;
const answers = vi.hoisted(() => ({ isYes: true }));
vi.mock('@/component/alert/AlertOb', () => ({
  AlertOb: () => of(answers.isYes),
}));
const refusal = { code: 7, message: 'no' };
const nobody = () => of(undefined);

beforeEach(() => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost');
  pendingChangeStore.forget();
});
afterEach(() => {
  vi.unstubAllGlobals();
  lendRouter(undefined);
  vi.useRealTimers();
});

const close = <Reply>(steps: (tools: Tools) => Promise<Reply>, tell = vi.fn()) =>
  change({
    lockKey: 'bot/1',
    what: 'bot.close',
    choice: {},
    basis: reliesOnNothing('a test'),
    tell,
    steps: (_, tools) => steps(tools),
  });

test('a second tap does nothing while the first is under way, and the next one acts again', async () => {
  const answer = new Subject<string>();
  const request = vi.fn(() => answer);
  const first = close(({ send }) => send(request, nobody));
  expect(await close(({ send }) => send(request, nobody))).toEqual({ end: 'stopped', done: 0 });
  await vi.advanceTimersByTimeAsync(0);
  answer.next('closed');
  expect(await first).toEqual({ end: 'accepted', reply: 'closed' });
  expect(request).toHaveBeenCalledTimes(1);
  expect(isBusy('bot/1')).toBe(false);
});

test('a lost answer is looked for, and never sent for again', async () => {
  const request = vi.fn((_id: string) => lostAnswer);
  const looks = [undefined, 'found'];
  const ended = close(({ send }) => send(request, () => of(looks.shift())));
  await vi.advanceTimersByTimeAsync(3000);
  expect(await ended).toEqual({ end: 'accepted', reply: 'found' });
  expect(request).toHaveBeenCalledTimes(1);
});

test('an answer that keeps its user waiting is spoken of until it comes', async () => {
  const takeAway = vi.fn();
  const showToast = vi.spyOn(toasts, 'showToast').mockReturnValue(takeAway);
  const answer = new Subject<string>();
  const ended = close(({ send }) => send(() => answer, nobody));
  await vi.advanceTimersByTimeAsync(3000);
  expect(showToast).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(30_000);
  expect(showToast).toHaveBeenCalledTimes(1);
  expect(takeAway).not.toHaveBeenCalled();
  answer.next('closed');
  await ended;
  expect(takeAway).toHaveBeenCalled();
});

test('two tabs that press at once hold each other off', async () => {
  const held = new Set<string>();
  const request = async (name: string, _: object, work: (lock: object | null) => unknown) => {
    if (held.has(name)) return work(null);
    held.add(name);
    await work({});
    held.delete(name);
  };
  vi.stubGlobal('navigator', { locks: { request } });
  held.add('bot/1/');
  const send = vi.fn(() => of('closed'));
  expect(await close((tools) => tools.send(send, nobody))).toMatchObject({ end: 'refused', done: 0 });
  expect(send).not.toHaveBeenCalled();
  held.clear();
  expect(await close((tools) => tools.send(send, nobody))).toMatchObject({ end: 'accepted' });
  expect(held.size).toBe(0);
});

test('of two tabs that press at once, the slow one sends nothing when the quick one is through', async () => {
  const slow = new Subject<true>();
  const send = vi.fn(() => of('moved'));
  const press = (loading: Observable<true>, lockKey: string) =>
    change({
      lockKey,
      what: 'wallet.move',
      choice: 12,
      basis: reliesOnNothing('a test'),
      tell: vi.fn(),
      steps: async (_, tools) => {
        await tools.check(() => loading);
        return tools.send(send, nobody);
      },
    });
  const second = press(slow, 'transfer');
  // The quick one, in a tab of its own.
  setBusy('transfer', false);
  await vi.advanceTimersByTimeAsync(1);
  expect(await press(of(true), 'transfer')).toMatchObject({ end: 'accepted' });
  slow.next(true);
  expect(await second).toMatchObject({ end: 'refused', done: 0 });
  await vi.advanceTimersByTimeAsync(1);
  expect(await press(of(true), 'transfer')).toMatchObject({ end: 'accepted' });
  expect(send).toHaveBeenCalledTimes(2);
});

test('what was found late is done: the same once more is another one, also in an app that was started again', async () => {
  const ids: string[] = [];
  const send = async () => {
    const ended = close(({ send: sendOnce }) =>
      sendOnce((id) => {
        ids.push(id);
        return lostAnswer;
      }, nobody),
    );
    await vi.advanceTimersByTimeAsync(30_000);
    return ended;
  };
  await send();
  expect(pendingChangeStore.get('change/bot/1/')).toContain(ids[0]);
  await resolvePendingRequest(ids[0] ?? '');
  expect(pendingChangeStore.get('change/bot/1/')).toBeUndefined();
  await send();
  expect(ids[1]).not.toBe(ids[0]);
});

test('what another tab still changes, or has finished, is not settled here', async () => {
  const held = new Set<string>();
  const request = async (name: string, _: object, work: (lock: object | null) => unknown) =>
    work(held.has(name) ? null : {});
  vi.stubGlobal('navigator', { locks: { request } });
  const ids: string[] = [];
  const ended = close(({ send }) =>
    send((id) => {
      ids.push(id);
      return lostAnswer;
    }, nobody),
  );
  await vi.advanceTimersByTimeAsync(30_000);
  expect((await ended).end).toBe('unknown');
  const [id = ''] = ids;
  held.add('bot/1/');
  expect(await resolvePendingRequest(id)).toBeUndefined();
  held.clear();
  expect(isRequestUnresolved(id)).toBe(true);
  await secureStore.set('changes', '{}');
  expect(await resolvePendingRequest(id)).toBeUndefined();
  expect(isRequestUnresolved(id)).toBe(false);
});

test('what stays unknown keeps its id: the next tap looks first, and sends the same change', async () => {
  const ids: string[] = [];
  const send = (reply: Observable<string>) =>
    close((tools) =>
      tools.send((id) => {
        ids.push(id);
        return reply;
      }, nobody),
    );
  const first = send(lostAnswer as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ end: 'unknown', done: 0 });
  expect(await send(of('done'))).toEqual({ end: 'accepted', reply: 'done' });
  await send(of('done'));
  expect(ids[1]).toBe(ids[0]);
  expect(ids[2]).not.toBe(ids[0]);
});

test('the same choice of the next user is a change of their own, and the first user’s second try is not', async () => {
  const ids: string[] = [];
  const tapOf = (userId: string, reply: Observable<string>) => {
    setDependenciesForTests('http://localhost', { getUserId: () => of(userId) });
    const request = (id: string) => {
      ids.push(id);
      return reply;
    };
    return close((tools) => tools.send(request, nobody));
  };
  const lost = tapOf('ann', lostAnswer);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await lost).toEqual({ end: 'unknown', done: 0 });
  expect(await tapOf('bob', of('done'))).toEqual({ end: 'accepted', reply: 'done' });
  await tapOf('ann', of('done'));
  expect(ids[1]).not.toBe(ids[0]);
  expect(ids[2]).toBe(ids[0]);
});

test('where nobody can tell what came of the first tap, the next one sends nothing', async () => {
  const request = vi.fn(() => lostAnswer);
  const tap = () => close(({ send }) => send(request, () => throwError(() => new Error('no list'))));
  const first = tap();
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ end: 'unknown', done: 0 });
  expect(await tap()).toEqual({ end: 'unknown', done: 0 });
  expect(request).toHaveBeenCalledTimes(1);
});

test('the next tap looks for the first one by how things stood before that', async () => {
  let held = 1;
  const request = vi.fn(() => lostAnswer);
  const add = () => {
    const before = held;
    return close(({ send }) => send(request, () => of(held > before ? held : undefined)));
  };
  const first = add();
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ end: 'unknown', done: 0 });
  held = 2;
  // Nothing was bought a second time, and the user is told so.
  expect(await add()).toEqual({ end: 'accepted', reply: 2, isEarlier: true });
  expect(request).toHaveBeenCalledTimes(1);
});

test('the same twice in a row: the first one’s record is not taken for the second', async () => {
  const orders: { id: string; own: string; time: number; amount: string }[] = [];
  const marks = { id: 'id', ownId: 'own', time: 'time' } as const;
  const buy = (reply: Observable<string>) =>
    close(({ send }) =>
      send(
        () => reply,
        (sent) => of(findCreatedRecord(orders, sent, marks, { amount: '1' })?.id),
      ),
    );
  orders.push({ id: '7', own: '', time: Date.now(), amount: '1' });
  expect(await buy(of('7'))).toMatchObject({ end: 'accepted' });
  const second = buy(lostAnswer as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await second).toEqual({ end: 'unknown', done: 0 });
});

const notThere = () => of<string | undefined>(undefined);
const unreadable = () => throwError(() => new Error('no list'));
const found = () => of('found');

test.each<[string, number, () => Observable<string | undefined>, boolean, object]>([
  ['soon, and it has gone through', 0, found, true, { end: { isEarlier: true }, ids: 1 }],
  ['soon, and nothing is there yet: the same change', 0, notThere, true, { end: { reply: 'new' }, ids: 1 }],
  ['soon, and nobody can tell', 0, unreadable, true, { end: { end: 'unknown' }, ids: 1 }],
  ['late, and it has gone through', later, found, true, { end: { isEarlier: true }, ids: 1 }],
  ['late, and it never arrived: another change', later, notThere, true, { end: { reply: 'new' }, ids: 2 }],
  ['late, nobody can tell, and so the user does', later, unreadable, true, { end: { reply: 'new' }, ids: 2 }],
  ['late, and the user doesn’t know either', later, unreadable, false, { end: { end: 'stopped' }, ids: 1 }],
])('the same is chosen again %s', async (_, pause, look, isYes, expected) => {
  answers.isYes = isYes;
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
  const first = tap(lostAnswer as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ end: 'unknown', done: 0 });
  await vi.advanceTimersByTimeAsync(pause);
  lookNow = look;
  const second = await tap(of('new'));
  expect({ end: second, ids: ids.size }).toMatchObject(expected);
});

test.each<[string, Observable<string>, number]>([
  ['something else was accepted, which may have undone it: another change', of('done'), 3],
  ['something else was refused: the same change', throwError(() => refusal), 2],
])('what was chosen, changed and chosen again, and is nowhere to be seen: %s', async (_, reply, sent) => {
  const ids = new Set<string>();
  const set = (level: number, answer: Observable<string>) =>
    change({
      lockKey: 'pair',
      what: 'futures.leverage',
      choice: level,
      basis: reliesOnNothing('a test'),
      tell: vi.fn(),
      steps: (_choice, { send }) =>
        send((id) => {
          ids.add(id);
          return answer;
        }, nobody),
    });
  const first = set(10, lostAnswer as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  await first;
  await set(20, reply);
  expect((await set(10, of('done'))).end).toBe('accepted');
  expect(ids.size).toBe(sent);
});

test.each([
  ['wants it so once more', true, { end: 'accepted', reply: 'done' }, 3],
  ['learns that it was done', false, { end: 'stopped', done: 0 }, 2],
])(
  'what went through unseen, and was followed by something else, may be undone since: its user %s',
  async (_, isYes, expected, sent) => {
    answers.isYes = isYes;
    const ids = new Set<string>();
    let look = notThere;
    const set = (what: What, range: string, reply: Observable<string>) =>
      change({
        lockKey: 'bot/1',
        what,
        choice: range,
        basis: reliesOnNothing('a test'),
        tell: vi.fn(),
        steps: (_choice, { send }) =>
          send(
            (id) => {
              ids.add(id);
              return reply;
            },
            () => look(),
          ),
      });
    const first = set('bot.change/adjust', '1-2', lostAnswer as Observable<string>);
    await vi.advanceTimersByTimeAsync(9000);
    await first;
    await set('bot.change/stop', '3', of('done'));
    look = found;
    expect(await set('bot.change/adjust', '1-2', of('done'))).toEqual(expected);
    expect(ids.size).toBe(sent);
    // Once its user has sent it anew, nothing is left to be looked for.
    expect(pendingChangeStore.get('change/bot/1/') === undefined).toBe(isYes);
  },
);

test.each<[string, () => Observable<string | undefined>, boolean, object, number]>([
  ['it can still be on its way: the same one', notThere, true, { end: 'accepted', reply: 'new' }, 2],
  ['it stands, and another one is wanted', found, true, { end: 'accepted', reply: 'new' }, 3],
  ['it stands, and that is enough', found, false, { end: 'stopped' }, 2],
  ['nobody can tell now', unreadable, true, { end: 'unknown' }, 2],
  ['too late for that, it never arrived', notThere, true, { end: 'accepted', reply: 'new' }, 3],
])('an order is lost, another one goes through, and the first is placed again: %s', async (...given) => {
  const [name, lookLater, isYes, expected, orders] = given;
  answers.isYes = isYes;
  const ids = new Set<string>();
  let look = notThere;
  const buy = (amount: number, reply: Observable<string>) =>
    change({
      lockKey: 'order',
      what: 'spot.create',
      choice: amount,
      basis: reliesOnNothing('a test'),
      tell: vi.fn(),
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
  const first = buy(1, lostAnswer as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect((await first).end).toBe('unknown');
  await buy(2, of('second'));
  if (name.startsWith('too late')) await vi.advanceTimersByTimeAsync(later);
  look = lookLater;
  expect(await buy(1, of('new'))).toMatchObject(expected);
  expect(ids.size).toBe(orders);
});

test.each<[string, object, () => Observable<string | undefined>, number, string]>([
  ['each look hangs', {}, () => NEVER, 20_000, 'unknown'],
  ['the first look alone hangs', {}, vi.fn(found).mockReturnValueOnce(NEVER), 2600, 'accepted'],
  ['the server wants to be left alone for a while', { retryAfter: 5000 }, found, 5100, 'accepted'],
  ['and for too long', { retryAfter: minute }, found, 15_000, 'accepted'],
])('a lost answer is looked for in limited time: %s', async (_, told, look, time, expected) => {
  const ended = vi.fn();
  const lost = throwError(() => ({ code: 503, isUnknown: true, ...told }));
  void close(({ send }) => send(() => lost, look)).then(ended);
  await vi.advanceTimersByTimeAsync(time - 200);
  expect(ended).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(300);
  expect(ended).toHaveBeenCalledWith(expect.objectContaining({ end: expected }));
});

test('a second try that is refused because the first has landed meanwhile is no refusal', async () => {
  const replies = [lostAnswer, throwError(() => refusal)];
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
  expect(await first).toEqual({ end: 'unknown', done: 0 });
  expect(await buy()).toEqual({ end: 'accepted', reply: 'bought', isEarlier: true });
});

test.each<[string, Observable<string>, string]>([
  ['is refused', throwError(() => refusal), 'refused'],
  ['ends as its user leaves the proof', EMPTY, 'stopped'],
])('a second try that %s says nothing of the first, which can land later', async (_, reply, expected) => {
  const request = vi.fn(() => lostAnswer as Observable<string>);
  let look = notThere;
  const buy = () => close(({ send }) => send(request, () => look()));
  const first = buy();
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ end: 'unknown', done: 0 });
  request.mockReturnValue(reply);
  expect((await buy()).end).toBe(expected);
  look = found;
  expect(await buy()).toEqual({ end: 'accepted', reply: 'found', isEarlier: true });
  expect(request).toHaveBeenCalledTimes(2);
});

test.each([
  ['it is nowhere to be seen', 'notThere'],
  ['nobody can tell', 'unreadable'],
])('a second try that is refused makes its user wait no longer for the first: %s', async (_, lookNow) => {
  const ids = new Set<string>();
  let isRefused = false;
  const buy = async (reply: Observable<string>) => {
    const ended = close(({ send }) =>
      send(
        (id) => {
          ids.add(id);
          return reply;
        },
        () => (isRefused && lookNow === 'unreadable' ? unreadable() : notThere()),
      ),
    );
    await vi.advanceTimersByTimeAsync(6 * minute);
    isRefused = false;
    return ended;
  };
  await buy(lostAnswer as Observable<string>);
  await buy(
    throwError(() => {
      isRefused = true;
      return refusal;
    }),
  );
  expect(ids.size).toBe(1);
  expect(await buy(of('bought'))).toEqual({ end: 'accepted', reply: 'bought' });
  expect(ids.size).toBe(2);
});

test('a lost order that was called off is looked for no more, though a check refuses the same once more', async () => {
  const look = vi.fn<() => Observable<string | CancelledSince<string> | undefined>>(notThere);
  const buy = (check: () => void) =>
    close(async (tools) => {
      await tools.check(check);
      return tools.send(() => lostAnswer as Observable<string>, look, { createsRecord: true });
    });
  const refuse = () => {
    throw refusal;
  };
  const first = buy(() => {});
  await vi.advanceTimersByTimeAsync(9000);
  expect((await first).end).toBe('unknown');
  look.mockReset().mockReturnValue(of(new CancelledSince('gone')));
  expect(await buy(refuse)).toMatchObject({ end: 'refused', error: refusal });
  expect(await buy(refuse)).toMatchObject({ end: 'refused', error: refusal });
  expect(look).toHaveBeenCalledTimes(1);
});

test('a setting that may still be replaced by one that was lost after it: its user is told, and told once it is', async () => {
  let leverage = 5;
  const tellUntilRead = vi.spyOn(reading, 'showPersistentNotice');
  const set = (level: number) =>
    change({
      lockKey: 'pair',
      what: 'futures.leverage',
      choice: level,
      basis: reliesOnNothing('a test'),
      tell: vi.fn(),
      steps: (_, { send }) =>
        send(
          () => lostAnswer as Observable<number>,
          () => of(leverage === level ? level : undefined),
        ),
    });
  const lose = async (level: number) => {
    const ended = set(level);
    await vi.advanceTimersByTimeAsync(9000);
    expect((await ended).end).toBe('unknown');
  };
  await lose(10);
  await lose(20);
  leverage = 10;
  expect(await set(10)).toEqual({ end: 'accepted', reply: 10, isEarlier: true });
  expect(tellUntilRead).toHaveBeenCalledExactlyOnceWith('change_rival', 'pair');
  leverage = 20;
  await vi.advanceTimersByTimeAsync(9000);
  expect(tellUntilRead).toHaveBeenLastCalledWith('change_overtaken', 'pair');
  await vi.advanceTimersByTimeAsync(minute);
  expect(tellUntilRead).toHaveBeenCalledTimes(2);
});

test('one that is sent once more is looked for by how things stood before that', async () => {
  answers.isYes = true;
  let held = 1;
  const request = vi.fn(() => lostAnswer);
  const add = async () => {
    const before = held;
    const ended = close(({ send }) => send(request, () => of(held > before ? held : undefined)));
    await vi.advanceTimersByTimeAsync(9000);
    return ended;
  };
  await add();
  held = 2;
  await change({
    lockKey: 'bot/1',
    what: 'bot.set/stop',
    choice: 3,
    basis: reliesOnNothing('a test'),
    steps: (_, { send }) => send(() => of('done'), notThere),
  });
  expect(await add()).toEqual({ end: 'unknown', done: 0 });
  // The second one has added nothing.
  expect(await add()).toEqual({ end: 'unknown', done: 0 });
  expect(request).toHaveBeenCalledTimes(3);
});

test.each<[string, () => Observable<string | undefined>, object]>([
  ['it has gone through', found, { end: 'accepted', reply: 'found', isEarlier: true }],
  ['it never arrived', notThere, { end: 'refused', error: refusal, done: 0 }],
  ['nobody can tell', unreadable, { end: 'unknown', done: 0 }],
])('what a check refuses can be the work of an earlier try: %s', async (_, look, expected) => {
  const request = vi.fn(() => lostAnswer);
  const question = vi.fn(() => of(true));
  const reduce = (check: () => void, lookNow: typeof look) =>
    close(async (tools) => {
      await tools.check(check);
      await tools.check(() => ({ about: 'risk', ask: question }));
      return tools.send(request, lookNow);
    });
  const refuse = () => {
    throw refusal;
  };
  // Without an earlier try, nothing is looked for.
  expect(await reduce(refuse, found)).toEqual({ end: 'refused', error: refusal, done: 0 });
  const first = reduce(() => {}, notThere);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ end: 'unknown', done: 0 });
  // The app is started again.
  notifyUserChange();
  expect(await reduce(refuse, look)).toEqual(expected);
  expect([request, question].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

test('an order that was lost can have taken what the same lacks now, also where another one followed it', async () => {
  const buy = (amount: number, reply: Observable<string>, look = notThere, check = () => {}) =>
    change({
      lockKey: 'order',
      what: 'spot.create',
      choice: amount,
      basis: reliesOnNothing('a test'),
      tell: vi.fn(),
      steps: async (_choice, tools) => {
        await tools.check(check);
        return tools.send(() => reply, look, { createsRecord: true });
      },
    });
  const first = buy(1, lostAnswer as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect((await first).end).toBe('unknown');
  await buy(2, of('second'));
  // The app is started again.
  notifyUserChange();
  const again = () =>
    buy(1, of('third'), found, () => {
      throw refusal;
    });
  expect(await again()).toEqual({ end: 'accepted', reply: 'found', isEarlier: true });
  expect(await again()).toMatchObject({ end: 'refused', error: refusal });
});

test('the next try is known again, though what went before it is done by now', async () => {
  const add = (isInTheWay: boolean, look: typeof notThere) =>
    close(async ({ send }) => {
      if (isInTheWay) await send(() => of('gone'), notThere, { name: 'clear' });
      return send(() => lostAnswer as Observable<string>, look, { name: 'add' });
    });
  const first = add(true, notThere);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ end: 'unknown', done: 1 });
  notifyUserChange();
  const second = add(false, found);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await second).toEqual({ end: 'accepted', reply: 'found', isEarlier: true });
});

test('a price that has moved meanwhile makes no other change', async () => {
  const ids: string[] = [];
  const buy = (price: number, reply: Observable<string>) =>
    change({
      lockKey: 'order',
      what: 'bot.create',
      choice: { amount: '1', price },
      basis: reliesOnNothing('a test'),
      dedupeBy: ({ amount }) => amount,
      tell: vi.fn(),
      steps: (_, { send }) =>
        send((id) => {
          ids.push(id);
          return reply;
        }, nobody),
    });
  const first = buy(60_000, lostAnswer as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ end: 'unknown', done: 0 });
  await buy(60_001, of('done'));
  expect(ids[1]).toBe(ids[0]);
});

test('another choice after an unknown end is another change, whatever came of the first', async () => {
  const sent: string[] = [];
  const withdraw = (amount: string, reply: Observable<string>, earlier?: string) =>
    change({
      lockKey: 'withdrawal',
      what: 'wallet.withdraw',
      choice: { amount },
      basis: reliesOnNothing('a test'),
      tell: vi.fn(),
      steps: (chosen, { send }) =>
        send(
          () => {
            sent.push(chosen.amount);
            return reply;
          },
          () => of(earlier),
        ),
    });
  const first = withdraw('1', lostAnswer as Observable<string>);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await first).toEqual({ end: 'unknown', done: 0 });
  expect(await withdraw('2', of('of 2'), 'of 1')).toEqual({ end: 'accepted', reply: 'of 2' });
  expect(sent).toEqual(['1', '2']);
});

test.each<[string, (tools: Tools) => Promise<unknown>, object]>([
  ['a no stops it', ({ ask }) => ask(of(false)), { end: 'stopped', done: 0 }],
  ['so does going away', ({ ask }) => ask(EMPTY), { end: 'stopped', done: 0 }],
  [
    'and so does leaving the proof of a request',
    ({ send }) => send(() => EMPTY, nobody),
    { end: 'stopped', done: 0 },
  ],
  [
    'a refusal ends it',
    ({ send }) => send(() => throwError(() => refusal), nobody),
    { end: 'refused', error: refusal, done: 0 },
  ],
  [
    'the second of two requests is refused',
    async ({ send }) => {
      await send(() => of(1), nobody);
      return send(() => throwError(() => refusal), nobody);
    },
    { end: 'refused', error: refusal, done: 1 },
  ],
  [
    'another answer, another try',
    ({ send }) =>
      send((_, answer) => (answer ? of(answer) : throwError(() => refusal)), nobody, {
        answerTo: () => of('code'),
      }),
    { end: 'accepted', reply: 'code' },
  ],
])('%s', async (_, steps, expected) => {
  expect(await close(steps)).toEqual(expected);
});

const stack = (...keys: string[]) => ({ type: 'stack', routes: keys.map((key) => ({ key })) });
const tabs = (index: number, ...routes: object[]) => ({
  type: 'stack',
  routes: [{ key: 'main', state: { type: 'tab', index, routes } }],
});
const [spot, home] = [{ key: 'spot' }, { key: 'home' }];

test.each([
  ['the user has gone to another tab', tabs(0, spot, home), tabs(1, spot, home), 'spot', 'home'],
  ['the user has gone back', stack('home', 'spot'), stack('home'), 'spot', 'home'],
])('%s: no question comes there, and nothing is sent', async (_, before, after, page, other) => {
  let [state, key] = [before, page];
  const news = new Set<() => void>();
  const move = () => {
    [state, key] = [after, other];
    for (const hear of news) hear();
  };
  lendRouter({
    isReady: () => true,
    getCurrentRoute: () => ({ key }),
    getRootState: () => state,
    addListener: (_event, hear) => {
      news.add(hear);
      return () => news.delete(hear);
    },
  });
  const left = { end: 'stopped', done: 0, isLeft: true };
  const question = vi.fn(() => of(true));
  // It is still being looked whether anything has to be asked.
  const late = close(({ ask }) => ask(NEVER));
  await vi.advanceTimersByTimeAsync(0);
  move();
  expect(await late).toEqual(left);
  [state, key] = [before, page];
  const next = close(async ({ ask, send }) => {
    await send(() => of('checked'), nobody);
    move();
    return ask(defer(question));
  });
  expect(await next).toEqual({ ...left, done: 1 });
  expect(question).not.toHaveBeenCalled();
});

test('another user hears nothing of it', async () => {
  const tell = vi.fn();
  const ended = close(({ ask }) => ask(NEVER), tell);
  notifyUserChange();
  expect(await ended).toEqual({ end: 'stopped', done: 0 });
  expect(tell).not.toHaveBeenCalled();
});

test('what is left of a change is not sent in the name of the next user', async () => {
  const answer = new Subject<string>();
  const second = vi.fn(() => of('moved'));
  const ended = close(async ({ send }) => {
    await send(() => answer, nobody);
    return send(second, nobody);
  });
  await vi.advanceTimersByTimeAsync(0);
  notifyUserChange();
  answer.next('converted');
  expect(await ended).toEqual({ end: 'stopped', done: 1 });
  expect(second).not.toHaveBeenCalled();
});

test.each<[string, () => Promise<void>]>([
  [
    'its sign-in has expired',
    async () => {
      pendingChangeStore.keepFor('7');
      pendingChangeStore.forget();
    },
  ],
  [
    'another tab has signed the user out',
    async () => {
      await secureStore.remove('changes');
      await pendingChangeStore.read();
      pendingChangeStore.keepFor('7');
    },
  ],
])('finds a pending request when the same user signs in again after %s', async (_case, signOut) => {
  const records: string[] = [];
  const ends: unknown[] = [];
  const withdraw = () =>
    change({
      lockKey: 'withdrawal',
      what: 'wallet.withdraw',
      choice: { amount: '5' },
      basis: reliesOnNothing('a test'),
      tell: (end) => void ends.push(end),
      steps: (_, { send }) =>
        send(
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
  await signOut();
  notifyUserChange();
  pendingChangeStore.returnTo('7');
  notifyUserChange();
  await vi.advanceTimersByTimeAsync(8000);
  expect(await first).toEqual({ end: 'stopped', done: 1 });
  await withdraw();
  expect(ends).toEqual([{ end: 'accepted', reply: records[0], isEarlier: true }]);
  expect(records).toHaveLength(1);
});

test('an accepted answer that lacks what is read of it is no refusal', async () => {
  const ended = close(({ send }) =>
    send(
      () => of(null as unknown as { id: string }).pipe(map(({ id }) => id)),
      () => of('12'),
    ),
  );
  await vi.advanceTimersByTimeAsync(600);
  expect(await ended).toEqual({ end: 'accepted', reply: '12' });
});

test('no step can change what the user chose', async () => {
  const choice = { amount: '1', to: { address: 'a' } };
  const ended = change({
    lockKey: 'withdrawal',
    what: 'wallet.withdraw',
    choice,
    basis: reliesOnNothing('a test'),
    tell: () => {},
    steps: async (frozen) => {
      choice.to.address = 'b';
      return frozen.to.address;
    },
  });
  expect(await ended).toEqual({ end: 'accepted', reply: 'a' });
});

test('what an earlier version of the app has lost is not sent again without a question', async () => {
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
  await pendingChangeStore.set('change/bot/1/', JSON.stringify([sent]));
  answers.isYes = false;
  expect(await press()).toMatchObject({ end: 'stopped' });
  expect(send).not.toHaveBeenCalled();
  answers.isYes = true;
  expect(await press()).toMatchObject({ end: 'accepted' });
  expect(pendingChangeStore.get('change/bot/1/')).toBeUndefined();
});
