/*
 * Runs the app's own requests against a local sandbox whose answers can be altered by kind, and
 * checks what the converted records still hold. One sandbox serves the whole run, so the tests
 * share its state. Each altered read goes through `answering`, which switches the kind, asks, and
 * switches back. Bot lists are compared with a plain read, while orders and deposits are checked
 * against fixed values.
 */
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { createOrder } from '@/bot/create/createOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { dwTypeOf } from '@/wallet/terms';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { queryAllRuningBotOrders } from './listRequests';

// What becomes of servers that answer a little otherwise.

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

const answering = async <Answer>(kind: string, ask: () => Promise<Answer>): Promise<Answer> => {
  await sandbox.turn('answers', { kind });
  // The kind holds for the whole sandbox, so it is put back even if the request fails. Otherwise
  // one failing test would alter the answers of all later ones.
  try {
    return await ask();
  } finally {
    await sandbox.turn('answers', { kind: 'asEver' });
  }
};
const runningBots = () => firstValueFrom(queryAllRuningBotOrders());

test.each(['swapped', 'newWords', 'moreFields', 'endsWith0', 'endsWithBlank', 'endsWithNull', 'numberIds'])(
  '%s: all running bots are there, and the list ends',
  async (kind) => {
    const known = await runningBots();
    expect(known.length).toBeGreaterThan(20);
    const told = await answering(kind, runningBots);
    // Compares symbols in order, so a lost, repeated or moved bot fails here, as does a list that
    // stops after an early page.
    expect(told.map(({ symbol }) => symbol)).toEqual(known.map(({ symbol }) => symbol));
  },
);

// The next page has a number for its name.
test.each(['noFigures', 'nullFigures'])('%s: one odd bot hides no other', async (kind) => {
  expect((await answering(kind, runningBots)).length).toBeGreaterThanOrEqual(20);
});

test('whatever else is left out, who has bots is not told that there are none', async () => {
  await expect(answering('empty', runningBots)).resolves.toEqual([]);
  for (const kind of ['missing', 'nulls'])
    await expect(answering(kind, runningBots)).resolves.toHaveLength((await runningBots()).length);
});

test('an open order whose price and amount are missing is none of 0 BTC at 0 USDT', async () => {
  const limit = { base: 'BTC', quote: 'USDT', side: 'buy', type: ExchangeOrderType.limit } as const;
  await firstValueFrom(createOrder({ customParam: { ...limit, price: '1000', amount: '0.01' } }));
  const open = () => firstValueFrom(_convertOrderObservable({ base: 'BTC', quote: 'USDT' }, true));
  const read = (kind: string) =>
    answering(kind, open).then(([order]) => [
      order?.exchangeCustomOrder?.price,
      order?.exchangeCustomOrder?.amount,
    ]);
  expect(await read('swapped')).toEqual([1000, 0.01]);
  // `toEqual` counts NaN as equal to NaN, while a 0 in either place would fail.
  expect(await read('noFigures')).toEqual([Number.NaN, Number.NaN]);
});

test('a deposit stays one, however the servers call it', async () => {
  expect(['deposit', 'DEPOSIT', 'Deposit', 'withdraw', 'WITHDRAWAL'].map(dwTypeOf)).toEqual([
    ...Array<string>(3).fill('deposit'),
    ...Array<string>(2).fill('withdraw'),
  ]);
  const deposits = () => firstValueFrom(new AssetAPIImpl().fetchDepositWithdrawHistoryV2('', 'deposit', 0));
  const [first] = await answering('newWords', deposits);
  expect(first).toMatchObject({ type: 'deposit' });
  const [unsure] = await answering('noFigures', deposits);
  // An amount left undefined becomes NaN here and passes, whereas null or an empty string would
  // become 0 and fail.
  expect(Number(unsure?.amount)).not.toBe(0);
});
