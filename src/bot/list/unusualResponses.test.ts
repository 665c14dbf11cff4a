/*
 * Checks that bot lists, open spot orders and the deposit history survive responses of an unusual
 * form. All tests share one sandbox, started once and signed in through the test dependencies.
 * `answering` changes the form of its responses for a single call, and the results are compared
 * with an unchanged read or with known values.
 */
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { placeSpotOrder } from '@/spot/orders/placeSpotOrder';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { dwTypeOf } from '@/wallet/history/transaction';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { queryAllRuningBotOrders } from './listRequests';

// Responses that differ slightly from the documented form. `responseVariants.ts` in the sandbox describes each kind.

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

/** Calls `ask` while the sandbox changes all responses in the way of `kind`. */
const answering = async <Answer>(kind: string, ask: () => Promise<Answer>): Promise<Answer> => {
  await sandbox.simulate('responses', { kind });
  try {
    // The `await` is needed: without it, `finally` would restore the unchanged responses while the
    // request is still running, and the test would no longer see the variant.
    return await ask();
  } finally {
    await sandbox.simulate('responses', { kind: 'unchanged' });
  }
};
const runningBots = () => firstValueFrom(queryAllRuningBotOrders());

test.each([
  'swappedTypes',
  'unknownValues',
  'moreFields',
  'lastCursor0',
  'lastCursorBlank',
  'lastCursorNull',
  'numericIds',
])('%s: returns all running bots, and stops after the last page', async (kind) => {
  // Read before the variant is switched on, so that it can serve as the expected result.
  const known = await runningBots();
  // More than one page.
  expect(known.length).toBeGreaterThan(20);
  const bots = await answering(kind, runningBots);
  // An exact match of the symbols in order also shows that no page was loaded twice.
  expect(bots.map(({ symbol }) => symbol)).toEqual(known.map(({ symbol }) => symbol));
});

// The token of the next page is a number, so it is missing, too: only the first page of 20 bots is loaded.
test.each(['missingNumbers', 'nullNumbers'])(
  '%s: returns bots although their numbers are missing',
  async (kind) => {
    // The first page alone has 20 bots, so dropping even one of them because of its missing
    // numbers gives 19 and fails.
    expect((await answering(kind, runningBots)).length).toBeGreaterThanOrEqual(20);
  },
);

test('returns all bots if optional fields are missing, and none only if the list itself is empty', async () => {
  await expect(answering('empty', runningBots)).resolves.toEqual([]);
  for (const kind of ['missing', 'nulls'])
    await expect(answering(kind, runningBots)).resolves.toHaveLength((await runningBots()).length);
});

test('reads missing values of an open order as NaN, not as 0', async () => {
  const limit = { base: 'BTC', quote: 'USDT', side: 'buy', type: ExchangeOrderType.limit } as const;
  // Creates the order that both reads below must find. Its price and amount are sent as strings,
  // but are expected back as the numbers 1000 and 0.01.
  await firstValueFrom(placeSpotOrder({ customParam: { ...limit, price: '1000', amount: '0.01' } }));
  const open = () => firstValueFrom(_convertOrderObservable({ base: 'BTC', quote: 'USDT' }, true));
  const read = (kind: string) =>
    answering(kind, open).then(([order]) => [
      order?.exchangeCustomOrder?.price,
      order?.exchangeCustomOrder?.amount,
    ]);
  expect(await read('swappedTypes')).toEqual([1000, 0.01]);
  // With 0 instead of NaN, a missing price would look like a real one.
  expect(await read('missingNumbers')).toEqual([Number.NaN, Number.NaN]);
});

test('recognises deposits and withdrawals by different names, and never reads a missing amount as 0', async () => {
  expect(['deposit', 'DEPOSIT', 'Deposit', 'withdraw', 'WITHDRAWAL'].map(dwTypeOf)).toEqual([
    ...Array<string>(3).fill('deposit'),
    ...Array<string>(2).fill('withdraw'),
  ]);
  // All coins, from the beginning.
  const deposits = () => firstValueFrom(new AssetAPIImpl().fetchDepositWithdrawHistoryV2('', 'deposit', 0));
  const [first] = await answering('unknownValues', deposits);
  // The type must still be recognised when the response names it in an unfamiliar way.
  expect(first).toMatchObject({ type: 'deposit' });
  const [incomplete] = await answering('missingNumbers', deposits);
  // `Number(undefined)` is NaN and passes. `Number(null)` and `Number('')` are 0, so neither may
  // stand for a missing amount.
  expect(Number(incomplete?.amount)).not.toBe(0);
});
