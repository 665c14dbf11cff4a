/*
 * Calls `mergeBalanceData` with responses and stream updates, and checks which rows and totals
 * remain. The number given to `snapshot` or `push` is the time that orders them: a push at 11
 * changes a snapshot of 10, one at 10 doesn't. Checks with `toBe` require the very same object, so
 * an equal copy fails them.
 */
import { expect, test, vi } from 'vitest';
import { collect } from '@/network/report/collector';
import type { FullBalanceSnapshot } from './balanceRecords';
import { mergeBalanceData } from './mergeBalances';
import { btc, snapshot } from './snapshotForTests';
import { spotRowsOf } from './spotRows';

// Merge errors are caught and reported instead of thrown, so the last test can see them only
// through this mock.
vi.mock(import('@/network/report/collector'), () => ({ collect: vi.fn() }));

const push = (timestamp: number, ...balances: { coin: string; free?: string }[]) =>
  ({ type: 'ws_update', data: { balances, timestamp } }) as const;
/** Coins of the spot group, which is the second one of a `snapshot`. */
const coinsOf = (merged?: FullBalanceSnapshot) => merged?.bot_account?.detail?.[1]?.list;
const eth = { coin: 'ETH', free: '5', frozen: '0' };

test('replaces changed coins only, and removes those that are missing in a stream update', () => {
  const before = snapshot(10, btc, eth);
  // BTC repeats its known amount and keeps its row object. ETH changes from 5 to 4 and keeps
  // `frozen`, which the update omits.
  const after = mergeBalanceData(before, push(11, { coin: 'BTC', free: '1' }, { coin: 'ETH', free: '4' }));
  expect(coinsOf(after)).toEqual([btc, { ...eth, free: '4' }]);
  // Views don't render rows again that are still the same objects.
  expect(coinsOf(after)?.[0]).toBe(coinsOf(before)?.[0]);
  expect(after?.bot_account?.detail?.[0]).toBe(before.bot_account?.detail?.[0]);
  // The merge must build new lists, as views still hold the earlier snapshot.
  expect(coinsOf(before)).toEqual([btc, eth]);
  // An update is the complete list, so the absent ETH is removed, while BTC without `free` keeps
  // its known amount.
  expect(coinsOf(mergeBalanceData(before, push(12, { coin: 'BTC' })))).toEqual([btc]);
});

// In the first case, 10 isn't above 10. In the second, a list time of 0 counts as unknown, so the
// update can't be ordered.
test.each([
  ['that is not newer than the list', snapshot(10, btc), push(10, { coin: 'BTC', free: '9' })],
  ['for a list without a time', snapshot(0, btc), push(10, { coin: 'BTC', free: '9' })],
])('ignores a stream update %s', (_, before, message) => {
  expect(mergeBalanceData(before, message)).toBe(before);
});

// Coins have arrived if `assets` rises: DUST stays at 5, while BTC goes from unlisted, which
// counts as 0, to 5. Only totals of 0 are then cleared, so an overall total of 10 stays although
// that of `bot_account` becomes unknown.
test.each([
  ['all accounts are worth nothing', '0', undefined],
  ['only the futures account has a value', '10', '10'],
])('a deposit makes totals of 0 unknown: %s', (_, total_in_usdt, totalAfterDeposit) => {
  const worthless = { coin: 'DUST', assets: '5', free: '5' };
  const deposited = { coin: 'BTC', assets: '5', free: '5' };
  const before = snapshot(10, worthless);
  const balances = {
    ...before,
    total_in_usdt,
    bot_account: { ...before.bot_account, total_in_usdt: '0' },
  };
  const unchanged = mergeBalanceData(balances, push(11, worthless));
  expect(unchanged?.total_in_usdt).toBe(total_in_usdt);
  expect(unchanged?.bot_account?.total_in_usdt).toBe('0');
  const afterDeposit = mergeBalanceData(balances, push(11, worthless, deposited));
  expect(afterDeposit?.total_in_usdt).toBe(totalAfterDeposit);
  expect(afterDeposit?.bot_account?.total_in_usdt).toBeUndefined();
});

test('keeps newer amounts from the stream when an older response arrives', () => {
  const afterUpdate = mergeBalanceData(snapshot(10, btc), push(12, { coin: 'BTC', free: '9' }));
  // The response of time 11 brings the new total of 20, but its coins lose against the list of
  // time 12, so BTC stays at 9.
  const afterResponse = mergeBalanceData(afterUpdate, { ...snapshot(11, btc), total_in_usdt: '20' });
  expect(afterResponse?.total_in_usdt).toBe('20');
  expect(coinsOf(afterResponse)).toEqual([{ ...btc, free: '9' }]);
  // An unchanged response doesn't replace the object.
  expect(mergeBalanceData(afterResponse, structuredClone(afterResponse as FullBalanceSnapshot))).toBe(
    afterResponse,
  );
});

test('keeps the balances of an account that is missing in the response', () => {
  const before = { ...snapshot(10, btc), trader_account: { detail: [{ type: 'position' as const }] } };
  const incompleteResponse = {
    total_in_usdt: '1',
    // Not empty, as the server couldn't load all accounts.
    circuit_breaker_tag: ['x'],
    bot_account: { detail: [] },
    prices: {},
  };
  // Both accounts are empty and the tag is set, so both come from `before`, and so does the total
  // of 10 instead of the response's 1. The tag is taken from the response.
  const merged = mergeBalanceData(before, { ...incompleteResponse, trader_account: { detail: [] } });
  expect(merged).toMatchObject({ total_in_usdt: '10', circuit_breaker_tag: ['x'] });
  expect(merged?.trader_account).toBe(before.trader_account);
  expect(spotRowsOf(merged)).toEqual([btc]);
  // Without earlier balances, they and the total are unknown, not 0 or the sum of the other accounts.
  const withoutEarlier = mergeBalanceData(undefined, incompleteResponse);
  expect(spotRowsOf(withoutEarlier)).toBeUndefined();
  expect(withoutEarlier?.total_in_usdt).toBeUndefined();
});

test('ignores and reports a stream update that arrives before the first response', () => {
  // Without a list to update, the merge fails internally and returns the current balances, here
  // undefined.
  expect(mergeBalanceData(undefined, push(1, { coin: 'BTC' }))).toBeUndefined();
  expect(collect).toHaveBeenCalledWith(
    expect.objectContaining({
      name: 'balance_merge_error',
      data: { is_ws_update: true, has_current: false },
    }),
  );
});
