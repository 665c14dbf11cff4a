import { firstValueFrom, type Observable } from 'rxjs';
import { afterAll, expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { instanceApiAdapterWithKey } from './TradeAPIImpl';

// No page uses the requests of `TradeAPIImpl`, but they must keep working: each gets a readable response, and each change has an
// effect.

export const ownMarket = 'velkor.v2';
export const btc = { base: 'BTC', quote: 'USDT' };

/** Starts a sandbox for a test file, with a manual clock, and returns the requests of the signed-in demo user. */
export const tradeApiForTests = async () => {
  const sandbox = await startSandbox();
  sandbox.clock.set(Date.UTC(2026, 5, 1, 12), true);
  setDependenciesForTests(sandbox.origin, signedIn);
  afterAll(() => sandbox.close());
  const key = { key: '', secret: '', extra: '', cloudKeyId: '', swapCloudKeyId: '' };
  const api = instanceApiAdapterWithKey({ ...key, market: ownMarket, isCN: false, source: 'app' });
  return { api, sandbox };
};

export const get = <Value>(request: Observable<Value>) => firstValueFrom(request);

export const anyNumber = expect.any(Number) as number;
export const numericText = expect.stringMatching(/^-?\d+(\.\d+)?$/) as string;
export const listWith = (record: object) =>
  expect.arrayContaining([expect.objectContaining(record)]) as unknown[];

/** Defines a test for each request, with its title and the expected response. */
export const testResponses = (
  cases: readonly (readonly [title: string, ask: () => Observable<unknown>, response: unknown])[],
) =>
  test.each(cases)('%s', async (_, ask, response) => {
    // Compared within an object, as `toMatchObject` rejects plain values such as `true`.
    expect({ response: await get(ask()) }).toMatchObject({ response });
  });
