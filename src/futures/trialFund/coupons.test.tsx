/*
 * Runs `usePendingReward` on a stubbed coupon list, so the total depends only on the filtering and
 * grouping by rate.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { usePendingReward } from './coupons';
import { TrialFundAPI } from './TrialFundAPI';

test('adds only coupons that can be redeemed together', async () => {
  const coupon = (reward_usdt: string, discount_rate: string, status = 'AVAILABLE') => ({
    coupon_id: reward_usdt,
    reward_usdt,
    discount_rate,
    status,
    kyc_level: 0,
    expire_time: 0,
  });
  // The rates 0.1 and 0.10 are equal as numbers, so 10 + 20 = 30 beats 5. Counting the redeemed
  // coupon would give 120.
  const coupons = [
    coupon('10', '0.1'),
    coupon('20', '0.10'),
    coupon('5', '0.5'),
    coupon('90', '0.1', 'REDEEMED'),
  ];
  vi.spyOn(TrialFundAPI, 'getCouponList').mockReturnValue(of(coupons));
  const { result } = renderHook(() => usePendingReward());
  // Trial funds from the coupon of 5 USDT would replace those from the others.
  await waitFor(() => expect(result.current).toBe('30'));
});
