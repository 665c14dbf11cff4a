/*
 * Checks the calculations on leverage tiers, liquidation prices and missing margin with small
 * made-up tables, and then the queries that load fee rates and tiers. The calculations need no
 * server. The queries run against a sandbox that starts once for the file, with a signed-in demo
 * user. Some tests spy on `Network.get` to count requests or to replace the answers, so the order
 * of the tests matters: a spy or changed dependencies stay in force until something resets them.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { missingMarginAtLeverage } from '@/futures/account/missingMargin';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { allLeverageTiers, type LeverageTier, queryLeverageTiers } from './allLeverageTiers';
import { DEFAULT_FEE_RATE, feeRateQuery, useFeeRate, useKnownFeeRates } from './feeRates';
import { leverageTiersOf, tierOfLeverage } from './leverageTiers';
import { calcuLiquidationPrice } from './liquidationPrice';

/**
 * Amounts and rates are strings, as in `LeverageTier`, and only the leverage is a number.
 */
const tier = (leverage: number, maxNotional: string, maintRate: string, deduction: string): LeverageTier => ({
  leverage,
  maxNotional,
  maintRate,
  deduction,
});
/**
 * Higher leverage allows smaller positions. The deductions keep the maintenance margin continuous
 * where two tiers meet: at 50, both 50 × 0.02 - 0 and 50 × 0.04 - 1 are 1, and at 250, both 250 ×
 * 0.04 - 1 and 250 × 0.1 - 16 are 9.
 */
const rows = [tier(10, '900', '0.1', '16'), tier(20, '250', '0.04', '1'), tier(50, '50', '0.02', '0')];

// A leverage between two tiers belongs to the next higher one, so 21 already has the limits of 50.
// Above the last tier, and for 0, there is no tier.
test.each([
  [20, 20],
  [21, 50],
  [51, undefined],
  [0, undefined],
])('a leverage of %s belongs to the tier of %s', (leverage, expected) => {
  expect(tierOfLeverage(rows, leverage)?.leverage).toBe(expected);
});
// The tier depends on the value at the liquidation price, not at the entry. With a margin of 60,
// the value has fallen to about 41 by then, so the tier up to 50 applies although the position was
// opened at 100. For shorts, the signs are reversed: (100 + 10 + 1) ÷ (1 + 0.04) = 106.7308.
test.each([
  // Tier up to 250: (entry price 100 - margin 10 - deduction 1) ÷ (1 - maintenance rate 0.04).
  ['long', 10, '92.7083'],
  ['short', 10, '106.7308'],
  // Tier up to 50: (100 - 60) ÷ (1 - 0.02).
  ['long', 60, '40.8163'],
  // 0: it can't be liquidated, as its margin exceeds its value of 100.
  ['long', 200, '0'],
] as const)('a %s position opened at 100 with a margin of %s is liquidated at %s', (side, assets, price) => {
  // The sign of `position` is ignored, and `otherSpending` is deducted from `assets`.
  const held = {
    leverageConfigs: rows,
    position: -1,
    avgPrice: 100,
    side,
    assets: assets + 1,
    otherSpending: 1,
  };
  expect(calcuLiquidationPrice(held).toDecimalPlaces(4, SafeDecimal.ROUND_HALF_UP).toFixed()).toBe(price);
  // Unknown without the pair's tiers.
  expect(calcuLiquidationPrice({ ...held, leverageConfigs: [] }).isNaN()).toBe(true);
});

// A position worth 1,000 needs a margin of 1,000 ÷ leverage. Cross positions share the account's balance, so they need no more.
test.each([
  ['ISOLATED', '100', 5, 100],
  ['ISOLATED', '150', 5, 50],
  ['ISOLATED', '100', 20, 0],
  ['ISOLATED', undefined, 5, Number.NaN],
  ['CROSS', undefined, 5, 0],
])(
  '%s, margin %s at 10x: a leverage of %sx needs %s more',
  (isolated_mode, isolated_margin, leverage, missingMargin) => {
    // At 5x, the position needs 1,000 ÷ 5 = 200, so a margin of 150 lacks 50. At 20x it needs only
    // 50, and the surplus counts as 0, not as a negative amount. An unknown margin gives NaN, so
    // that it can't pass for a sufficient one.
    const held = { position_id: '1', symbol: 'BTC.PERP/USDT', leverage: '10', value: '1000' };
    const { positions } = toCustomAsset({ positions: [{ ...held, isolated_mode, isolated_margin }] });
    // `toBe` compares with `Object.is`, so NaN equals NaN here.
    expect(missingMarginAtLeverage(positions, leverage).toNumber()).toBe(missingMargin);
  },
);

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

test('combines simultaneous requests for fee rates, and returns the default rate while loading', async () => {
  const asked = vi.spyOn(Network, 'get');
  const pairs = ['BTC.PERP/USDT', 'ETH.PERP/USDT'];
  const { result } = renderHook(() => useFeeRate('ETH.PERP/USDT'));
  expect(result.current).toBe(DEFAULT_FEE_RATE);
  // Together with the hook, this asks three times for two pairs, but may lead to only one request.
  const rates = await Promise.all(pairs.map((pair) => queries.fetch(feeRateQuery(pair))));
  expect(rates).toEqual([
    { maker: '0.0002', taker: '0.0005' },
    { maker: '0.0002', taker: '0.0005' },
  ]);
  expect(asked).toHaveBeenCalledOnce();
  // Compares by identity: the hook has to return the very object that the query delivered for the
  // second pair, not a copy.
  await waitFor(() => expect(result.current).toBe(rates[1]));
});

test('throws if a response lacks a fee rate instead of using the default one', async () => {
  const rates = [{ pair: 'SOL.PERP/USDT', maker_fee_rate: '0.0001', taker_fee_rate: null }];
  // No earlier test has asked for this pair, so no loaded rate can answer instead of this
  // response.
  vi.spyOn(Network, 'get').mockReturnValue(of({ fee_rates: rates }));
  await expect(queries.fetch(feeRateQuery('SOL.PERP/USDT'))).rejects.toThrow('no fee rate');
  // Also ends the spy of the previous test, so that the following tests reach the sandbox again.
  vi.restoreAllMocks();
});

test('returns the tiers of a perpetual from the lowest leverage to the highest, and rejects other pairs', async () => {
  expect(await queries.fetch(leverageTiersOf('BTC.PERP/USDT'))).toMatchObject({
    maxLeverage: 100,
    rows: [{ leverage: 5 }, { leverage: 10 }, { leverage: 20 }, { leverage: 50 }, { leverage: 100 }],
  });
  await expect(queries.fetch(leverageTiersOf('BTC/USDT'))).rejects.toMatchObject({ code: '-1' });
  // A single query loads the tables of many pairs, keyed by symbol.
  expect(Object.keys(await queries.fetch(allLeverageTiers)).length).toBeGreaterThan(50);
});

test('loads leverage tiers without a manual futures account, as bots need them', async () => {
  const { traderToken: _, traderApiSecret: __, ...token } = demoAccount;
  setDependenciesForTests(sandbox.origin, { ...signedIn, getTradingToken: () => of(token) });
  // Calls the request itself instead of going through `queries`, which may still hold the tables
  // from the previous test.
  const tables = await firstValueFrom(queryLeverageTiers('BTC.PERP/USDT'));
  expect(tables['BTC.PERP/USDT']?.maxLeverage).toBeGreaterThan(1);
});

test('retries until the fee rates of all pairs are loaded', async () => {
  // Has to come before the hook is rendered, as timers that were started earlier would stay real.
  // The reset is registered at once, so it also happens if an assertion fails.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // Guests have no fee rates, so none would be requested.
  dispatch(AccountAction.init, { userId: '10000001' });
  const pairs = ['ADA.PERP/USDT', 'XRP.PERP/USDT'];
  const rateOf = (pair?: string) => ({ pair, maker_fee_rate: '0.0001', taker_fee_rate: '0.0003' });
  const asked = vi.spyOn(Network, 'get').mockReturnValue(of({ fee_rates: [] }));
  const { result } = renderHook(() => useKnownFeeRates(pairs));
  // The async variant also lets promises settle between timers, and `act` applies the resulting
  // state to the hook.
  const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));
  await pass(100);
  expect(result.current).toBeUndefined();
  asked.mockReturnValue(of({ fee_rates: [rateOf(pairs[0])] }));
  // Missing rates are requested again every 30 seconds.
  await pass(30_000);
  // Rates that are already known are returned while others are still missing.
  expect([...(result.current?.keys() ?? [])]).toEqual(pairs.slice(0, 1));
  asked.mockReturnValue(of({ fee_rates: [rateOf(pairs[1])] }));
  await pass(30_000);
  // The last response contained only the second pair, so the first one must have been kept from
  // the response before.
  expect([...(result.current?.keys() ?? [])]).toEqual(pairs);
  // Forgets the calls so far, but keeps the mocked response. The following minute spans two retry
  // intervals, in which a complete set must cause no request.
  asked.mockClear();
  await pass(minute);
  expect(asked).not.toHaveBeenCalled();
});
