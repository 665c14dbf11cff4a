import { renderHook, waitFor } from '@testing-library/react';
import { defer, firstValueFrom, map } from 'rxjs';
import { afterEach, beforeEach, expect, onTestFinished, test } from 'vitest';
import { OutdatedError } from '@/change/checks';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { TrialEventType } from '@/futures/terms/funds';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { syncServerTime } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { useFuturesTrialBalance } from './trialBalance';
import { redeemCoupon } from './trialChanges';
import { TrialFundAPI } from './TrialFundAPI';
import { useTrialRecord, useTrialUsedDetails } from './trialRecords';
import { isSameDiscountRate, RedeemErrorCode } from './trialRules';
import { useMayHaveUsedTrialFunds } from './usedTrialFunds';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1, 12) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const trade = (side: 'BUY' | 'SELL') =>
  firstValueFrom(
    postCustomOrder({
      symbol: 'BTC.PERP/USDT',
      type: 'MARKET_QTY',
      position_side: 'BOTH',
      side,
      amount: '0.1',
    }),
  );

/** The sandbox has coupons of 10 and 20 USDT with a rate of 0.1, and one of 5 USDT with a rate of 0.5. */
const redeemFirstWithRate = async (rate: string) => {
  const coupons = await firstValueFrom(TrialFundAPI.getCouponList());
  const coupon = coupons.find(({ discount_rate }) => isSameDiscountRate(discount_rate, rate));
  return toRecordOrEmpty(await firstValueFrom(TrialFundAPI.redeemCoupon({ coupon_id: coupon?.coupon_id })));
};

test('a redeemed coupon pays its share of the fees of later positions', async () => {
  const { request_id } = await redeemFirstWithRate('0.10');
  const balance = renderHook(() => useFuturesTrialBalance());
  // `transferable` is the available balance of the sandbox's account.
  await waitFor(() =>
    expect(balance.result.current).toMatchObject({ trialBalance: '10.00', transferable: '4000' }),
  );

  const mayHavePaid = (symbol: string, time: number) =>
    renderHook(() => useMayHaveUsedTrialFunds({ symbol, created_time: time, updated_time: time + 1 })).result;
  // Caches the funds while they are still unused. After the trade, the hook must load them again.
  const startTime = sandbox.clock.now();
  mayHavePaid('BTC.PERP/USDT', startTime);

  await trade('BUY');
  const details = renderHook(() => useTrialUsedDetails({ requestId: String(request_id) }));
  await waitFor(() => expect(details.result.current.listData).toHaveLength(2));
  const [used, granted] = details.result.current.listData ?? [];
  expect(granted).toMatchObject({ event_type: TrialEventType.DISTRIBUTION, amount: '10' });
  expect(used).toMatchObject({ event_type: TrialEventType.TRADEFEE_DISCOUNT, symbol: 'btc_usdt_perp' });
  expect(Number(used?.amount) + Number(used?.remaining_amount)).toBeCloseTo(10, 12);

  const now = sandbox.clock.now();
  syncServerTime(now);
  onTestFinished(() => syncServerTime(Date.now()));
  const current = mayHavePaid('BTC.PERP/USDT', now);
  await waitFor(() => expect(current.current).toBe(true));
  // Trial funds pay neither for other coins nor for positions that ended before.
  expect(mayHavePaid('BTC.PERP/VAVERU', now).current).toBe(false);
  expect(mayHavePaid('BTC.PERP/USDT', now - day).current).toBe(false);
});

test('a coupon with another rate replaces the trial funds once the position is closed', async () => {
  const { request_id } = await redeemFirstWithRate('0.10');
  await trade('BUY');
  await expect(redeemFirstWithRate('0.5')).rejects.toMatchObject({
    code: RedeemErrorCode.HAS_FUTURES_POSITION,
  });
  await trade('SELL');
  await redeemFirstWithRate('0.5');
  const records = renderHook(() => useTrialRecord());
  await waitFor(() =>
    expect(records.result.current.listData).toMatchObject([
      { amount: '5', status: 'ACTIVE' },
      { request_id, status: 'RECYCLED', remaining_amount: '0' },
    ]),
  );
});

test('a coupon replaces only the trial funds that the user has agreed to lose', async () => {
  // The coupon of 5 USDT requires this level of identity verification. It is also the default, on which the test doesn't rely.
  await sandbox.simulate('wallet/state', { kyc_level: 2 });
  const coupons = await firstValueFrom(TrialFundAPI.getCouponList());
  const couponOf = (reward: number) => {
    const coupon = coupons.find(({ reward_usdt }) => Number(reward_usdt) === reward);
    if (!coupon) throw new Error('There is no such coupon');
    return coupon;
  };
  const redeemElsewhere = (reward: number) =>
    firstValueFrom(TrialFundAPI.redeemCoupon({ coupon_id: couponOf(reward).coupon_id }));
  const amounts: string[] = [];
  /** Redeems a coupon with another rate than the others. `whileOpen` runs before the user confirms. */
  const redeem = (whileOpen: () => Promise<unknown>) =>
    redeemCoupon(
      couponOf(5),
      (lostAmount) => {
        amounts.push(lostAmount);
        return defer(whileOpen).pipe(map(() => true));
      },
      // This callback would show the outcome to the user.
      () => {},
    );
  await redeemElsewhere(10);
  expect(await redeem(() => redeemElsewhere(20))).toMatchObject({ error: expect.any(OutdatedError) });
  expect(await redeem(async () => {})).toMatchObject({ status: 'accepted' });
  // The first confirmation was about the coupon of 10 only, the second one also about that of 20.
  expect(amounts).toEqual(['10', '30']);
});

test('pays out trial funds some time after the application', async () => {
  const status = () => firstValueFrom(TrialFundAPI.getStatus());
  expect(await status()).toBe('APPLICABLE');
  await firstValueFrom(TrialFundAPI.apply({}));
  expect(await status()).toBe('APPLYING');
  // The sandbox decides after 3 seconds, and pays out 5 USDT.
  sandbox.clock.shift(5000);
  expect(await status()).toBe('PAID');
  const { result } = renderHook(() => useFuturesTrialBalance());
  await waitFor(() => expect(result.current.trialBalance).toBe('5.00'));
});
