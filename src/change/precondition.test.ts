import { map, type Observable, of, throwError } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { change } from './change';
import { OutdatedError } from './checks';
import { expectUnchanged, mergeConcurrentEdits, type Precondition } from './precondition';
import { forgetPendingChanges } from './recovery/lostResponsesForTests';

beforeEach(() => {
  setDependenciesForTests('http://localhost');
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
  basis: Precondition<Range>,
  { request = () => of('saved'), ask }: { request?: () => Observable<string>; ask?: () => void } = {},
) => {
  const sent: Range[] = [];
  const outcome = await change({
    lockKey: 'bot/1',
    kind: 'bot.set/priceRange',
    choice,
    precondition: basis,
    steps: async (range, tools) => {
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

// The user's edit, the edit on another device, and the sent fields that differ from `seen`. Undefined if nothing may be sent.
test.each<[string, Partial<Range>, Partial<Range>, Partial<Range> | undefined]>([
  ['nothing has changed elsewhere', { top: '120' }, {}, { top: '120' }],
  ['the other field has changed', { top: '120' }, { bottom: '60' }, { top: '120', bottom: '60' }],
  ['the same field has changed', { top: '120' }, { top: '110' }, undefined],
  ['it was set to the same value', { top: '120' }, { top: '120.0' }, { top: '120' }],
  ['only its format has changed', { top: '120' }, { top: '100.00' }, { top: '120' }],
])('edits are merged with the current record: %s', async (_, typed, elsewhere, sent) => {
  const load = () => of({ ...seen, ...elsewhere });
  expect(await confirm({ ...seen, ...typed }, mergeConcurrentEdits({ displayed: seen, load }))).toEqual(
    sent ? { sent: [{ ...seen, ...sent }], status: 'accepted' } : { sent: [], status: new OutdatedError() },
  );
});

test('nothing is sent if a fixed field has changed, or if the record is gone', async () => {
  const outdated = { sent: [], status: new OutdatedError() };
  const choice = { ...seen, top: '120' };
  const load = () => of({ ...seen, bottom: '60' });
  // The user has only edited `top`, but other fields depend on a `fixed` one.
  expect(await confirm(choice, mergeConcurrentEdits({ displayed: seen, load, fixed: ['bottom'] }))).toEqual(
    outdated,
  );
  expect(await confirm(choice, mergeConcurrentEdits({ displayed: seen, load: () => of(undefined) }))).toEqual(
    outdated,
  );
  expect(await confirm(choice, expectUnchanged({ displayed: seen, load: () => of(undefined) }))).toEqual(
    outdated,
  );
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
  const changeElsewhere = () => (now = { ...seen, bottom: '60' });
  const { sent, status } = await confirm(seen, expectUnchanged({ displayed: seen, load }), {
    ask: changeElsewhere,
  });
  expect([sent, String(status)]).toEqual([[], String(new OutdatedError())]);
});

test('nothing is sent if an untouched field changes while the user answers a question', async () => {
  let now = seen;
  const changeElsewhere = () => (now = { ...seen, bottom: '60' });
  const basis = mergeConcurrentEdits({ displayed: seen, load: () => of(now) });
  const { sent, status } = await confirm({ ...seen, top: '120' }, basis, { ask: changeElsewhere });
  expect([sent, String(status)]).toEqual([[], String(new OutdatedError())]);
});

test('values may change to the extent that `isStillAcceptable` allows', async () => {
  const isStillAcceptable = (latest: Range, { top }: Range) => Number(latest.top) >= Number(top);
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
  expect(await confirm(seen, mergeConcurrentEdits({ displayed: seen, load }))).toEqual({
    sent: [],
    status: offline,
  });
});

test.each<[string, (about: Parameters<typeof mergeConcurrentEdits<Range>>[0]) => Precondition<Range>]>([
  ['expectUnchanged', expectUnchanged],
  ['mergeConcurrentEdits', mergeConcurrentEdits],
])('%s: a retry finds the earlier request, which has changed the record itself', async (_, basisOf) => {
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
      precondition: basisOf({ displayed: seen, load: () => of(now) }),
      steps: (_range, { send }) => send(request, findEarlierRequest),
      onOutcome: () => {},
    });
    await vi.advanceTimersByTimeAsync(30_000);
    return ended;
  };
  expect(await save()).toMatchObject({ status: 'unknown' });
  // The first request was successful, although its response was lost. Another device has changed the other field.
  now = { top: '120', bottom: '60' };
  findEarlierRequest.mockReturnValue(of('saved'));
  expect(await save()).toEqual({ status: 'accepted', reply: 'saved', isEarlier: true });
  expect(request).toHaveBeenCalledOnce();
});
