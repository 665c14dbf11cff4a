/*
 * Runs whole changes against records held in memory, to test when `expectUnchanged` lets a request
 * go out. `confirm` passes a choice and a precondition to `change`, collects the ranges that reach
 * the request, and reduces the outcome to one comparable value. Tests vary what `load` returns to
 * play another device. The retry test calls `change` directly, because it needs its own search for
 * the earlier request and control of the clock.
 */
import { map, type Observable, of, throwError } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { change } from './change';
import { OutdatedError } from './checks';
import { expectUnchanged, type Precondition } from './precondition';
import { forgetPendingChanges } from './recovery/lostResponsesForTests';

beforeEach(() => {
  setDependenciesForTests('http://localhost');
  // The tests share one lock key and kind, so a request left pending by one could let a failed
  // check in another go on as a search.
  forgetPendingChanges();
});

interface Range {
  top: string;
  bottom: string;
}
const seen: Range = { top: '100', bottom: '50' };

/**
 * Confirms a form. Returns the ranges that were sent, and the outcome: for a rejection, `status` is its error. With `ask`, the
 * user has to answer a question before the request, and `ask` runs at that moment.
 */
const confirm = async (
  choice: Range,
  basis: Precondition,
  { request = () => of('saved'), ask }: { request?: () => Observable<string>; ask?: () => void } = {},
) => {
  const sent: Range[] = [];
  const outcome = await change({
    lockKey: 'bot/1',
    kind: 'bot.set/priceRange',
    choice,
    precondition: basis,
    steps: async (range, tools) => {
      // The question answers itself once subscribed. It has to emit `true`, because `false` counts
      // as cancelling.
      if (ask) await tools.askUser(of(true).pipe(map(() => (ask(), true))));
      return tools.send(
        () => {
          sent.push(range);
          return request();
        },
        // Finds no request of an earlier attempt.
        () => of(undefined),
      );
    },
    onOutcome: () => {},
  });
  return { sent, status: outcome.status === 'rejected' ? outcome.error : outcome.status };
};

test('nothing is sent if the record is gone', async () => {
  // `undefined` is acceptable only if nothing was displayed either, so the check fails here
  // without comparing fields.
  expect(await confirm(seen, expectUnchanged({ displayed: seen, load: () => of(undefined) }))).toEqual({
    sent: [],
    status: new OutdatedError(),
  });
});

test('values that the user relied on are loaded once, after the last question', async () => {
  let now = seen;
  const load = vi.fn(() => of(now));
  const ask = vi.fn(() => expect(load).not.toHaveBeenCalled());
  expect(await confirm(seen, expectUnchanged({ displayed: seen, load }), { ask })).toEqual({
    sent: [seen],
    status: 'accepted',
  });
  expect([ask.mock.calls.length, load.mock.calls.length]).toEqual([1, 1]);
  // Runs while the question is open: `bottom` goes from 50 to 60, but `displayed` keeps 50, so the
  // check that follows the answer fails.
  const changeElsewhere = () => (now = { ...seen, bottom: '60' });
  const { sent, status } = await confirm(seen, expectUnchanged({ displayed: seen, load }), {
    ask: changeElsewhere,
  });
  expect([sent, String(status)]).toEqual([[], String(new OutdatedError())]);
});

test('values may change to the extent that `isStillAcceptable` allows', async () => {
  const isStillAcceptable = (latest: Range, { top }: Range) => Number(latest.top) >= Number(top);
  // With 110, 110 >= 100 holds and the request goes out; with 90 it doesn't, although both differ
  // from the displayed 100.
  const basis = (top: string) =>
    expectUnchanged({ displayed: seen, load: () => of({ ...seen, top }), isStillAcceptable });
  expect((await confirm(seen, basis('110'))).status).toBe('accepted');
  expect((await confirm(seen, basis('90'))).status).toBeInstanceOf(OutdatedError);
});

test('nothing is sent if the record can not be loaded', async () => {
  const offline = { code: 'ERR_NETWORK', isUnknown: true };
  const load = () => throwError(() => offline);
  expect(await confirm(seen, expectUnchanged({ displayed: seen, load }))).toEqual({
    sent: [],
    status: offline,
  });
});

test('a retry finds the earlier request, which has changed the record itself', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  let now = seen;
  const findEarlierRequest = vi.fn(() => of<string | undefined>(undefined));
  const request = vi.fn(() => throwError(() => ({ code: 'ERR_NETWORK', isUnknown: true })));
  const save = async () => {
    const ended = change<Range, string>({
      lockKey: 'bot/1',
      kind: 'bot.set/priceRange',
      choice: { ...seen, top: '120' },
      precondition: expectUnchanged({ displayed: seen, load: () => of(now) }),
      steps: (_range, { send }) => send(request, findEarlierRequest),
      onOutcome: () => {},
    });
    // Under fake timers no time passes by itself, so the change is started first, then the clock
    // moves, and only then is the result awaited.
    await vi.advanceTimersByTimeAsync(30_000);
    return ended;
  };
  expect(await save()).toMatchObject({ status: 'unknown' });
  // The first request was successful, although its response was lost. Another device has changed the other field.
  now = { top: '120', bottom: '60' };
  findEarlierRequest.mockReturnValue(of('saved'));
  // The check fails, as 120/60 differs from the displayed 100/50. Because the first request is
  // still pending, the change goes on, but only searches for its result.
  expect(await save()).toEqual({ status: 'accepted', reply: 'saved', isEarlier: true });
  expect(request).toHaveBeenCalledOnce();
});
