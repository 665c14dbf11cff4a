import { firstValueFrom, type Observable } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { StakingModuleTag } from '@/earn/terms';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { doRedeem, doRedeemBatch, doStake, doStakeBatch } from './changes';
import { applyFsaBonusCoupon, getFsaBonusCouponList } from './coupons';
import { getUserStakingBalance } from './holdings';
import { getUserStakingHistory } from './records';

const { fmFlexible: module_tag } = StakingModuleTag;
let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 3, 12) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

/** Error code of a request, 0 if it was accepted. */
const codeOf = async (request: Observable<unknown>): Promise<unknown> => {
  try {
    await firstValueFrom(request);
    return 0;
  } catch (error) {
    return (error as { code: unknown }).code;
  }
};

test('books a change once, and rejects invalid ones completely with their codes', async () => {
  const fetchInvestedAmount = async () =>
    (await firstValueFrom(getUserStakingBalance('201', module_tag)))[0]?.amount;
  // `unique_id` identifies the request. `repeat` would renew the investment automatically.
  const order = { coin: 'USDT', product_id: '201', amount: '100', unique_id: 'one', repeat: false };
  for (let times = 0; times < 2; times += 1) expect(await codeOf(doStake({ module_tag, ...order }))).toBe(0);
  // 1200 were invested before. The repeated order counts once.
  expect(await fetchInvestedAmount()).toBe('1300');
  // The latest transaction of any type: the first page, with one record.
  const { records } = await firstValueFrom(getUserStakingHistory('201', '', 1, 1, module_tag));
  expect(records).toMatchObject([{ op_type: 'stake', unique_id: 'one', amount: '100' }]);

  const coupons = await firstValueFrom(getFsaBonusCouponList(1, 50, { moduleTag: module_tag }));
  const use = (state: string, productId: string) => {
    const txid = coupons.records.find((coupon) => coupon.state === state)?.txid ?? '';
    // The state also serves as the id of the request.
    return applyFsaBonusCoupon(txid, state, productId, module_tag);
  };
  const stake = (id: string, changedFields: Partial<typeof order>) =>
    doStake({ module_tag, ...order, unique_id: id, ...changedFields });
  const redeem = (amount: string) =>
    doRedeem({ module_tag, coin: 'USDT', product_id: '201', amount, unique_id: `redeem ${amount}` });
  // Product 204 takes ETH. The user has less than 70 ETH, so the first order isn't placed either.
  const orders = [order, { ...order, product_id: '204', amount: '70' }];
  const rejections: [code: number, request: Observable<unknown>][] = [
    // Would leave 5 USDT, less than the minimum.
    [677, redeem('1295')],
    // More than was invested.
    [40021102, redeem('1300.5')],
    [40021103, stake('too little', { amount: '9' })],
    [40021102, stake('too much', { amount: '98000' })],
    [40020901, stake('sold out', { product_id: '104', coin: 'SOL', amount: '1' })],
    [40021102, doStakeBatch({ module_tag, unique_id: 'batch', orders })],
    [1701, use('expired', '203')],
    [1702, use('settled', '203')],
    // This product already has an active coupon.
    [1703, use('unused', '201')],
  ];
  for (const [i, [code, request]] of rejections.entries())
    expect([i, await codeOf(request)]).toEqual([i, code]);
  expect(await fetchInvestedAmount()).toBe('1300');

  // Transactions are blocked around midnight UTC.
  sandbox.clock.set(Date.UTC(2026, 5, 4) - 30_000);
  expect(await codeOf(stake('at midnight', {}))).toBe(675);
});

test('rejects the sixth portfolio change of a day', async () => {
  const codes: unknown[] = [];
  // Each change moves 20 USDT from one part to another. Only a redemption that is followed by an investment counts.
  for (let i = 0; i < 6; i += 1) {
    const out = { unique_id: `out ${i}`, unstake_requests: [{ product_id: '312', amount: '20' }] };
    const order = { coin: 'USDT', product_id: '314', amount: '20', unique_id: `order ${i}`, repeat: false };
    codes.push(await codeOf(doRedeemBatch(out)));
    await codeOf(
      doStakeBatch({ module_tag: StakingModuleTag.fsArbitrageV2, unique_id: `in ${i}`, orders: [order] }),
    );
  }
  expect(codes).toEqual([0, 0, 0, 0, 0, 679]);
});
