import { map, type Observable, of, throwError, timer } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { reliesOnNothing } from './basis';
import { change } from './change';
import { type Check, OutdatedError } from './checks';

const yes = () => of(true);
/** One that is asked about again and again. */
const far = (about = 'far from the market', size?: number) => ({ about, size, ask: vi.fn(yes) });

beforeEach(() => setDependenciesForTests('http://localhost'));

/** Sends after the user has said yes to a sheet, while `looks` are what the check finds, one after the other. */
const sendAfter = async (looks: (() => ReturnType<Check>)[], sheet: () => Observable<boolean> = yes) => {
  const request = vi.fn(() => of('done'));
  const end = await change({
    lockKey: 'order',
    what: 'wallet.withdraw',
    choice: {},
    basis: reliesOnNothing('a test'),
    tell: () => {},
    steps: async (_, { check, ask, send }) => {
      await check(() => looks.shift()?.());
      await ask(sheet());
      return send(request, () => of(undefined));
    },
  });
  return { end: end.end === 'refused' ? end.error : end.end, sent: request.mock.calls.length };
};

const fine = () => undefined;
const wrong = () => {
  throw { code: 'TOO_LOW' };
};
const offline = { code: 'ERR_NETWORK', isUnknown: true };

test.each<[string, (() => ReturnType<Check>)[], unknown]>([
  ['all is as it was', [fine, fine], 'accepted'],
  ['it was wrong before', [wrong], { code: 'TOO_LOW' }],
  ['it has become wrong', [fine, wrong], new OutdatedError()],
  ['it would now be asked about', [fine, far], new OutdatedError()],
  ['it was asked about, and is still so', [far, () => of(far())], 'accepted'],
  ['it was asked about, and is something else by now', [far, () => far('another')], new OutdatedError()],
  ['it was asked about, and is worse by now', [() => far('it', 2), () => far('it', 3)], new OutdatedError()],
  ['it was asked about, and is better by now', [() => far('it', 2), () => far('it', 1)], 'accepted'],
  [
    'it was asked about, and has hardly grown',
    [() => far('it', 2), () => ({ ...far('it', 3), slack: 1 })],
    'accepted',
  ],
  ['it would now be asked about, but hardly', [fine, () => ({ ...far(), isSlight: true })], 'accepted'],
  ['nobody can look any more', [fine, () => throwError(() => offline)], offline],
])('after the yes to a sheet: %s', async (_, looks, end) => {
  expect(await sendAfter(looks)).toEqual({ end, sent: end === 'accepted' ? 1 : 0 });
});

test('where nobody was asked, nothing is looked at twice', async () => {
  const look = vi.fn();
  await change({
    lockKey: 'order',
    what: 'wallet.withdraw',
    choice: {},
    basis: reliesOnNothing('a test'),
    tell: () => {},
    steps: async (_, { check, send }) => {
      await check(look);
      return send(
        () => of('done'),
        () => of(undefined),
      );
    },
  });
  expect(look).toHaveBeenCalledOnce();
});

test('what was looked at before a long search for an earlier try is looked at once more', async () => {
  vi.useFakeTimers();
  let pace = 0;
  const request = vi.fn(() => throwError(() => offline));
  const order = async (...looks: (() => ReturnType<Check>)[]) => {
    const ended = change({
      lockKey: 'slow order',
      what: 'wallet.withdraw',
      choice: {},
      basis: reliesOnNothing('a test'),
      tell: () => {},
      steps: async (_, { check, send }) => {
        await check(() => looks.shift()?.());
        return send(request, () => timer(pace).pipe(map(() => undefined)));
      },
    });
    await vi.advanceTimersByTimeAsync(30_000);
    return ended;
  };
  expect(await order(fine)).toMatchObject({ end: 'unknown' });
  pace = 8000;
  expect(await order(fine, wrong)).toMatchObject({ end: 'refused', error: new OutdatedError() });
  expect(request).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

test('where the only look was answered late, it is given once more: the price has moved meanwhile', async () => {
  vi.useFakeTimers();
  let price = 100;
  const request = vi.fn(() => of('done'));
  const ended = change({
    lockKey: 'conversion',
    what: 'wallet.convert',
    choice: {},
    basis: reliesOnNothing('a test'),
    tell: () => {},
    steps: async (_, { check, send }) => {
      await check(() => {
        const told = price;
        return timer(4000).pipe(map(() => told === 100));
      });
      return send(request, () => of(undefined));
    },
  });
  await vi.advanceTimersByTimeAsync(1500);
  price = 90;
  await vi.advanceTimersByTimeAsync(8000);
  expect(await ended).toMatchObject({ end: 'refused', error: new OutdatedError() });
  expect(request).not.toHaveBeenCalled();
  vi.useRealTimers();
});

test('what is quick is looked at once more after the slowest: the price has moved meanwhile', async () => {
  vi.useFakeTimers();
  let price = 100;
  const request = vi.fn(() => of('done'));
  const buy = (delays: number[]) =>
    change({
      lockKey: 'market order',
      what: 'spot.create',
      choice: {},
      basis: reliesOnNothing('a test'),
      tell: () => {},
      steps: async (_, { check, ask, send }) => {
        await check(() => timer(delays.shift() ?? 100).pipe(map(() => undefined)));
        await check(() => price === 100);
        await ask(yes());
        return send(request, () => of(undefined));
      },
    });
  const ended = buy([100, 2500]);
  await vi.advanceTimersByTimeAsync(1500);
  price = 90;
  await vi.advanceTimersByTimeAsync(5000);
  expect(await ended).toMatchObject({ end: 'refused', error: new OutdatedError() });
  expect(request).not.toHaveBeenCalled();

  // A line that is slow all the time holds nobody up for ever.
  price = 100;
  const slow = Array.from({ length: 9 }, () => 2500);
  for (const times of [slow, [100, ...slow]]) {
    const slowly = buy(times);
    await vi.advanceTimersByTimeAsync(12_000);
    expect(await slowly).toMatchObject({ end: 'accepted' });
  }
  vi.useRealTimers();
});
