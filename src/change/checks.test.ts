import { map, type Observable, of, throwError, timer } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { change } from './change';
import { type Check, OutdatedError } from './checks';
import { noPrecondition } from './precondition';

const confirm = () => of(true);
/** A warning that the user has to confirm. `size` is its severity, `slack` by how much it may grow: see `CheckWarning`. */
const warning = (about = 'far from the market', size?: number) => ({ about, size, ask: vi.fn(confirm) });

beforeEach(() => setDependenciesForTests('http://localhost'));

/**
 * Sends a request after the user has confirmed a sheet. `results`: results of the check, one for each run. The second argument of
 * `send` searches for the result of an earlier request without a response. Here it finds none.
 */
const sendAfter = async (
  results: (() => ReturnType<Check>)[],
  sheet: () => Observable<boolean> = confirm,
) => {
  const request = vi.fn(() => of('done'));
  const outcome = await change({
    lockKey: 'order',
    kind: 'wallet.withdraw',
    choice: {},
    precondition: noPrecondition('a test'),
    onOutcome: () => {},
    steps: async (_, { check, askUser, send }) => {
      await check(() => results.shift()?.());
      await askUser(sheet());
      return send(request, () => of(undefined));
    },
  });
  return {
    end: outcome.status === 'rejected' ? outcome.error : outcome.status,
    sent: request.mock.calls.length,
  };
};

const pass = () => undefined;
const fail = () => {
  throw { code: 'TOO_LOW' };
};
const offline = { code: 'ERR_NETWORK', isUnknown: true };

test.each<[string, (() => ReturnType<Check>)[], unknown]>([
  ['sent if nothing has changed', [pass, pass], 'accepted'],
  ['error of the check if it fails before the confirmation', [fail], { code: 'TOO_LOW' }],
  ['outdated if it fails afterwards', [pass, fail], new OutdatedError()],
  ['outdated if there is a new warning', [pass, warning], new OutdatedError()],
  ['sent if the confirmed warning is the same', [warning, () => of(warning())], 'accepted'],
  ['outdated if there is another warning', [warning, () => warning('another')], new OutdatedError()],
  [
    'outdated if the warning is more severe',
    [() => warning('it', 2), () => warning('it', 3)],
    new OutdatedError(),
  ],
  ['sent if the warning is less severe', [() => warning('it', 2), () => warning('it', 1)], 'accepted'],
  [
    'sent if the warning has grown within its slack',
    [() => warning('it', 2), () => ({ ...warning('it', 3), slack: 1 })],
    'accepted',
  ],
  ['sent if the new warning is slight', [pass, () => ({ ...warning(), isSlight: true })], 'accepted'],
  ['connection error if the check can not load its data', [pass, () => throwError(() => offline)], offline],
])('repeats the check after a confirmation: %s', async (_, results, end) => {
  expect(await sendAfter(results)).toEqual({ end, sent: end === 'accepted' ? 1 : 0 });
});

test('says what has changed, even if a check only detects that something has', async () => {
  const named = new OutdatedError('Leverage 3x');
  const outcome = await change({
    lockKey: 'bot',
    kind: 'bot.change/leverage',
    choice: {},
    precondition: { check: () => throwError(() => named) },
    onOutcome: () => {},
    steps: async (_, { check }) => check(() => throwError(() => new OutdatedError())),
  });
  expect(outcome).toMatchObject({ status: 'rejected', error: named });
});

test('runs a check only once if the user was asked nothing', async () => {
  const look = vi.fn();
  await change({
    lockKey: 'order',
    kind: 'wallet.withdraw',
    choice: {},
    precondition: noPrecondition('a test'),
    onOutcome: () => {},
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

test('repeats a check after a long search for an earlier request', async () => {
  vi.useFakeTimers();
  let searchTime = 0;
  const request = vi.fn(() => throwError(() => offline));
  const order = async (...results: (() => ReturnType<Check>)[]) => {
    const ended = change({
      lockKey: 'slow order',
      kind: 'wallet.withdraw',
      choice: {},
      precondition: noPrecondition('a test'),
      onOutcome: () => {},
      steps: async (_, { check, send }) => {
        await check(() => results.shift()?.());
        return send(request, () => timer(searchTime).pipe(map(() => undefined)));
      },
    });
    await vi.advanceTimersByTimeAsync(30_000);
    return ended;
  };
  // This request is lost. The next one first searches for its result.
  expect(await order(pass)).toMatchObject({ status: 'unknown' });
  searchTime = 8000;
  expect(await order(pass, fail)).toMatchObject({ status: 'rejected', error: new OutdatedError() });
  expect(request).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

test('repeats a check whose only response was slow, as the price may have moved', async () => {
  vi.useFakeTimers();
  let price = 100;
  const request = vi.fn(() => of('done'));
  const ended = change({
    lockKey: 'conversion',
    kind: 'wallet.convert',
    choice: {},
    precondition: noPrecondition('a test'),
    onOutcome: () => {},
    steps: async (_, { check, send }) => {
      // Emits `false` if the price was already lower when the check started. Results are current for a second.
      await check(() => {
        const priceAtStart = price;
        return timer(4000).pipe(map(() => priceAtStart === 100));
      });
      return send(request, () => of(undefined));
    },
  });
  await vi.advanceTimersByTimeAsync(1500);
  price = 90;
  await vi.advanceTimersByTimeAsync(8000);
  expect(await ended).toMatchObject({ status: 'rejected', error: new OutdatedError() });
  expect(request).not.toHaveBeenCalled();
  vi.useRealTimers();
});

/**
 * Buys after two checks, which run again once the user has confirmed. The first takes some time: `durations` has the milliseconds of
 * each run, and later ones take 100. The second fails if the price isn't 100.
 */
const buyAt = (currentPrice: () => number, durations: number[], request: () => Observable<string>) =>
  change({
    lockKey: 'market order',
    kind: 'spot.create',
    choice: {},
    precondition: noPrecondition('a test'),
    onOutcome: () => {},
    steps: async (_, { check, askUser, send }) => {
      await check(() => timer(durations.shift() ?? 100).pipe(map(() => undefined)));
      await check(() => currentPrice() === 100);
      await askUser(confirm());
      return send(request, () => of(undefined));
    },
  });

test('repeats fast checks after a slow one, as the price may have moved', async () => {
  vi.useFakeTimers();
  let price = 100;
  const request = vi.fn(() => of('done'));
  // The second run of the first check takes 2.5 seconds. Meanwhile the price falls, after the second check has already passed.
  const ended = buyAt(() => price, [100, 2500], request);
  await vi.advanceTimersByTimeAsync(1500);
  price = 90;
  await vi.advanceTimersByTimeAsync(5000);
  expect(await ended).toMatchObject({ status: 'rejected', error: new OutdatedError() });
  expect(request).not.toHaveBeenCalled();
  vi.useRealTimers();
});

// Results are current for a second, so here each is too old when it arrives. It counts nevertheless once two runs were slow.
test.each([
  ['from the start', []],
  ['after the first run', [100]],
])('accepts the results of checks on a connection that is slow %s', async (_, fastRuns) => {
  vi.useFakeTimers();
  const slowRuns = Array.from({ length: 9 }, () => 2500);
  const ended = buyAt(
    () => 100,
    [...fastRuns, ...slowRuns],
    vi.fn(() => of('done')),
  );
  await vi.advanceTimersByTimeAsync(12_000);
  expect(await ended).toMatchObject({ status: 'accepted' });
  vi.useRealTimers();
});
