/*
 * Checks the hooks and helpers for coins on their chains, with responses set on `Network`. Most
 * tests guard against showing something wrong: an outdated address, an address on another chain,
 * or a coin whose new deposits are held back. Hooks are rendered without a page, and their results
 * are awaited, since queries deliver them after the first render.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import * as collector from '@/network/report/collector';
import { Network } from '@/network/request/Network';
import { resolveDWCoins } from './chainCoin';
import { oneRowPerCoin, useTPlusNDays } from './chainCoins';
import { countFetch } from './countFetch';
import { useGetCoinAddress } from './useGetCoinAddress';

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('requests an address at each opening, and shows none after an error', async () => {
  // The response names the coin in lower case and is still accepted, so case doesn't matter when
  // it is compared with the requested code.
  const get = vi.spyOn(Network, 'get').mockReturnValue(of({ address: 'old', currency: 'usdt_trc20' }));
  const first = renderHook(() => useGetCoinAddress('USDT_TRC20'));
  await waitFor(() => expect(first.result.current.address?.address).toBe('old'));
  expect(get.mock.lastCall?.[0].data).toMatchObject({ code: 'USDT_TRC20' });
  first.unmount();

  get.mockReturnValue(throwError(() => ({ code: 5 })));
  const second = renderHook(() => useGetCoinAddress('USDT_TRC20'));
  // Checked before any waiting: an address kept from the first opening would show up here.
  expect(second.result.current.address).toBeUndefined();
  await waitFor(() => expect(second.result.current.error).toEqual({ code: 5 }));
  expect(second.result.current.address).toBeUndefined();
});

// Coins sent to an address on another chain can be lost.
test.each([
  ['USDT_ERC20', undefined],
  ['USDT', undefined],
  // A response that doesn't name a coin is for the requested one.
  [undefined, 'theirs'],
])('if the response is for %s, returns the address %s', async (currency, expectedAddress) => {
  vi.spyOn(Network, 'get').mockReturnValue(of({ address: 'theirs', currency }));
  const { result } = renderHook(() => useGetCoinAddress('USDT_TRC20'));
  // Waits for the end of loading, because the address is also `undefined` before the response, and
  // the check below would pass too early.
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  expect(result.current.address?.address).toBe(expectedAddress);
});

test.each([true, 1, '1', 'true'])('reads %o as true in flags of a coin', (flagValue) => {
  // `no_reserve` is missing, which means false.
  const coin = resolveDWCoins({ name: 'XRP', code: 'XRP_XRP', has_tag: flagValue, maintain: flagValue });
  expect(coin).toMatchObject({ withdraw_memo: true, maintain: true, noReserve: false });
  // A missing precision sets no limit.
  expect(coin.withdrawPrecision).toBeUndefined();
});

// The count restarts at 1 after a report, not at 0. Call 501 exceeds the limit and reports, and
// 500 further calls bring the count from 1 to 501 again, at call 1001. One call fewer in the loop
// would give a single report.
test('reports an endless loop after more than 500 requests for all coins by the same page', () => {
  const report = vi.spyOn(collector, 'collect').mockReturnValue();
  // Without an open page, as here, all calls are counted together.
  for (let time = 1; time <= 1001; time += 1) countFetch();
  // The 501st request is reported, and then every 500th.
  expect(report).toHaveBeenCalledTimes(2);
  expect(report).toHaveBeenCalledWith(expect.objectContaining({ name: 'getCoins' }));
});

test('lists a coin with several chains once, at its first position', () => {
  const rows = [
    { coinName: 'A', chain: 1 },
    { coinName: 'B', chain: 1 },
    { coinName: 'A', chain: 2 },
  ];
  // The first two rows are A and B on chain 1. The row of A on chain 2 is dropped.
  expect(oneRowPerCoin(rows)).toEqual(rows.slice(0, 2));
});

test('new deposits of a coin count as held back on all chains if they are on one', async () => {
  const rows = [
    { name: 'ADA', code: 'ADA_ADA', tplusn_days: 2 },
    { name: 'ADA', code: 'ADA_BEP20', tplusn_days: 0 },
    { name: 'BTC', code: 'BTC_BTC' },
  ];
  // ADA gets the maximum of 0, 2 and 0. BTC has no `tplusn_days`, which counts as 0.
  vi.spyOn(Network, 'post').mockReturnValue(of(rows) as never);
  // Both hooks read the same query. Until it has loaded they return 0 for either coin, so the test
  // has to wait for the 2.
  const { result } = renderHook(() => [useTPlusNDays('ADA'), useTPlusNDays('BTC')]);
  await waitFor(() => expect(result.current).toEqual([2, 0]));
});
