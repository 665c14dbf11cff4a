/*
 * Checks how much of an investment is left and what it costs to take it out. Holdings and fees are
 * computed from plain product objects, and stakes from server records, from which redemptions are
 * subtracted before `toStakes` turns them into open stakes. Only the last test goes through the
 * request layer, with a mocked `Network.get`.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { StakingOpType } from '@/earn/records/earnRecord';
import { getFsaBalance } from '@/earn/requests/holdings';
import { subtractRedemptions, toStakes } from '@/earn/staking/stakes';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { holdingOf } from './holdingOf';
import { feeText, maxRedemptionFee } from './redemptionFees';

const part = { product_id: '1', product_name: '', coin: 'USDT', lock_days: 0 };
/**
 * `st` returns the bare text id and drops the values, so the fee tests see which text is chosen
 * but not its figures.
 */
const formatters = { st: (id: string) => id, num: String } as unknown as Parameters<typeof feeText>[1];

test('the redeemable amount excludes unclaimed profit', () => {
  // With an empty map of balances, the amount is read from the product.
  const profitablePart = { ...part, invested_amount: '102.5', unclaimed_profit: '2.5' };
  expect(holdingOf(profitablePart, new Map()).amount).toBe('100');
  const portfolio = { ...part, composite_products: [profitablePart, { ...part, invested_amount: '50' }] };
  // The portfolio has no amount of its own, so its parts are added: 102.5 - 2.5 = 100, plus 50
  // without a profit to subtract.
  expect(holdingOf(portfolio, new Map()).amount).toBe('150');
});

test('products with a term only show their maximum fee, as the fee periods start again with each renewal', () => {
  const redeem_fees = [{ before_invest_duration: 'P30D', rate: '0.01' }];
  // Text ids for "1% within 30 days" and "Up to 1%".
  const [feeWithPeriod, maximumFee] = ['earn_fee_within', 'fsa_composite_cost'];
  expect(feeText({ redeem_fees, lock_days: 0 }, formatters)).toBe(feeWithPeriod);
  expect(feeText({ redeem_fees, lock_days: 30 }, formatters)).toBe(maximumFee);
});

test('missing redemption fees are unknown, not free', () => {
  expect(feeText({ redeem_fees: undefined }, formatters)).toBeUndefined();
  // An empty list is an answer of the server, that nothing is due, whereas `undefined` leaves the
  // fee open.
  expect(feeText({ redeem_fees: [] }, formatters)).toBe('earn_fee_none');
  expect(maxRedemptionFee({ redeem_fees: undefined }, '100', { now: 0 }).isNaN()).toBe(true);
});

// "P3D": the fee applies to redemptions within three days after the investment.
test.each([
  ['the full fee applies if the time of the investment is unknown', '0.003', Number.NaN, '0.3'],
  ['a missing fee rate gives an unknown fee', 'NaN', 0, 'NaN'],
  ['there is no fee after the fee period, even if its rate is unknown', 'NaN', -4 * day, '0'],
])('redeeming 100: %s', (_, rate, lastInvested, cost) => {
  const product = { redeem_fees: [{ before_invest_duration: 'P3D', rate }] };
  // With `NaN` no elapsed time can be computed, so the first fee is used: 100 * 0.003 = 0.3. At 0
  // the period still runs and the `NaN` rate carries through. After 4 days no period matches, so
  // the rate is 0 and the unreadable one is never used.
  expect(maxRedemptionFee(product, '100', { lastInvested, now: 0 }).toFixed()).toBe(cost);
});

test('a stake without a status is open, and without `left_amount` its whole amount remains', () => {
  const stake = { id: '1', txid: 's', op_type: StakingOpType.STAKE, coin: 'ETH', product_id: '1' };
  const openStake = { ...stake, amount: '2', time: day };
  // The end is the start plus the term: day 1 + 7 days = day 8.
  expect(toStakes([openStake], { lock_days: 7 })).toEqual([
    { txid: 's', amount: '2', start: day, end: 8 * day },
  ]);
  expect(toStakes([{ ...openStake, status: 'over' }], { lock_days: 7 })).toEqual([]);
  expect(toStakes([{ ...openStake, left_amount: '0' }], { lock_days: 7 })).toEqual([]);
  expect(toStakes([{ ...openStake, status: 'new', left_amount: '1' }], { lock_days: 7 })).toMatchObject([
    { amount: '1' },
  ]);
});

test('subtracts redemptions from their stakes if the remaining amounts are missing', () => {
  const record = { id: '', op_type: StakingOpType.STAKE, coin: 'ETH', product_id: '1', time: 0 };
  // A status doesn't contain the amount, and can be one that this version doesn't know.
  const statuses = { a: 'finished', b: 'running', c: 'active' };
  const stakes = Object.entries(statuses).map(([txid, status]) => ({ ...record, txid, status, amount: '2' }));
  const redeemed = [
    { ...record, txid: 'a', amount: '2' },
    { ...record, txid: 'b', amount: '0.5' },
  ];
  // Redemptions are matched by `txid`: "a" has 2 - 2 = 0 left and drops out, "b" keeps 2 - 0.5 =
  // 1.5, and "c" has no redemption.
  expect(toStakes(subtractRedemptions(stakes, redeemed), { lock_days: 7 })).toMatchObject([
    { txid: 'b', amount: '1.5' },
    { txid: 'c', amount: '2' },
  ]);
});

test('stakes without ids are merged: some may be unlocked before the last one', () => {
  const record = { id: '', op_type: StakingOpType.STAKE, coin: 'ETH', product_id: '1' };
  const stakes = [3, 2, 1].map((days) => ({ ...record, amount: String(days), time: days * day }));
  // The sum is 3 + 2 + 1 = 6, and the latest stake sets the start and the end, day 3 + 7 = 10. The
  // older ones end on days 8 and 9, hence `mayHaveEnded`.
  expect(toStakes(stakes, { lock_days: 7 })).toEqual([
    { amount: '6', start: 3 * day, end: 10 * day, mayHaveEnded: true },
  ]);
  // Taken from the oldest stakes, so 2.5 of the latest one remain.
  const redeemed = [{ ...record, amount: '3.5', time: 4 * day }];
  // 3.5 uses up the stakes of 1 and 2 and takes 0.5 from that of 3. With a single stake left the
  // end is exact, so `toEqual` must find no `mayHaveEnded: true`.
  expect(toStakes(subtractRedemptions(stakes, redeemed), { lock_days: 7 })).toEqual([
    { amount: '2.5', start: 3 * day, end: 10 * day },
  ]);
  expect(toStakes(subtractRedemptions(stakes, [{ ...redeemed[0]!, amount: '6' }]), { lock_days: 7 })).toEqual(
    [],
  );
});

test('accepts a single balance instead of a list, and an empty response', async () => {
  setDependenciesForTests('http://localhost');
  const balance = { product_id: '1', coin: 'USDT', amount: '5' };
  const get = vi.spyOn(Network, 'get');
  for (const [response, balances] of [
    [balance, [balance]],
    [[balance], [balance]],
    [null, []],
    [{}, []],
  ]) {
    get.mockReturnValue(of(response));
    // `firstValueFrom` rejects if nothing is emitted, so even a `null` response has to produce an
    // empty list.
    expect(await firstValueFrom(getFsaBalance('1'))).toEqual(balances);
  }
});
