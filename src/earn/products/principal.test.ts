import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getFsaBalance } from '@/earn/requests/holdings';
import { toStakes, withoutRedeemed } from '@/earn/staking/stakes';
import { StakingOpType } from '@/earn/terms';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { holdingOf } from './holdingOf';
import { costOf, feeText } from './leavingFees';

const part = { product_id: '1', product_name: '', coin: 'USDT', lock_days: 0 };
const words = { st: (id: string) => id, num: String } as unknown as Parameters<typeof feeText>[1];

test('only what was put in can leave: profit that waits to be collected is no part of it', () => {
  const held = { ...part, invested_amount: '102.5', unclaimed_profit: '2.5' };
  expect(holdingOf(held, new Map()).amount).toBe('100');
  const portfolio = { ...part, composite_products: [held, { ...part, invested_amount: '50' }] };
  expect(holdingOf(portfolio, new Map()).amount).toBe('150');
});

test('fees that nobody has told are unknown, and not none', () => {
  expect(feeText({ redeem_fees: undefined }, words)).toBeUndefined();
  expect(feeText({ redeem_fees: [] }, words)).toBe('earn_fee_none');
  expect(costOf({ redeem_fees: undefined }, '100', { now: 0 }).isNaN()).toBe(true);
});

test.each([
  ['money of an unknown age pays the full fee', '0.003', Number.NaN, '0.3'],
  ['a fee whose rate is unknown is unknown', 'NaN', 0, 'NaN'],
  ['after its days it costs nothing', 'NaN', -4 * day, '0'],
])('leaving with 100: %s', (_, rate, lastInvested, cost) => {
  const product = { redeem_fees: [{ before_invest_duration: 'P3D', rate }] };
  expect(costOf(product, '100', { lastInvested, now: 0 }).toFixed()).toBe(cost);
});

test('a stake that tells neither how it stands nor what is left can leave', () => {
  const stake = { id: '1', txid: 's', op_type: StakingOpType.STAKE, coin: 'ETH', product_id: '1' };
  const told = { ...stake, amount: '2', time: day };
  expect(toStakes([told], { lock_days: 7 })).toEqual([{ txid: 's', amount: '2', since: day, end: 8 * day }]);
  expect(toStakes([{ ...told, status: 'over' }], { lock_days: 7 })).toEqual([]);
  expect(toStakes([{ ...told, status: 'new', left_amount: '1' }], { lock_days: 7 })).toMatchObject([
    { amount: '1' },
  ]);
});

test('what is left of a stake follows from what was taken out of it, where nobody tells', () => {
  const record = { id: '', op_type: StakingOpType.STAKE, coin: 'ETH', product_id: '1', time: 0 };
  const stakes = ['a', 'b', 'c'].map((txid) => ({ ...record, txid, amount: '2' }));
  const redeemed = [
    { ...record, txid: 'a', amount: '2' },
    { ...record, txid: 'b', amount: '0.5' },
  ];
  expect(toStakes(withoutRedeemed(stakes, redeemed), { lock_days: 7 })).toMatchObject([
    { txid: 'b', amount: '1.5' },
    { txid: 'c', amount: '2' },
  ]);
});

test('money whose records have no name is there all the same, and free with the last of it', () => {
  const record = { id: '', op_type: StakingOpType.STAKE, coin: 'ETH', product_id: '1' };
  const stakes = [3, 2, 1].map((days) => ({ ...record, amount: String(days), time: days * day }));
  const redeemed = [{ ...record, amount: '3.5', time: 4 * day }];
  expect(toStakes(withoutRedeemed(stakes, redeemed), { lock_days: 7 })).toEqual([
    { amount: '2.5', since: 3 * day, end: 10 * day },
  ]);
  expect(toStakes(withoutRedeemed(stakes, [{ ...redeemed[0]!, amount: '6' }]), { lock_days: 7 })).toEqual([]);
});

test('a balance that comes without a list is one all the same', async () => {
  setDependenciesForTests('http://localhost');
  const held = { product_id: '1', coin: 'USDT', amount: '5' };
  const get = vi.spyOn(Network, 'get');
  for (const [answer, balances] of [
    [held, [held]],
    [[held], [held]],
    [null, []],
    [{}, []],
  ]) {
    get.mockReturnValue(of(answer));
    expect(await firstValueFrom(getFsaBalance('1'))).toEqual(balances);
  }
});
