/*
 * Signs in an account whose membership carries separate rates for spot and leveraged pairs, and
 * checks that `useSpotFees` picks the matching two and turns their strings into numbers.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import type * as levelFees from '@/account/vip/fees';
import { dispatch } from '@/base/store/store';
import { useSpotFees } from './fees';

vi.mock('@/account/vip/fees', () => ({
  // With no fees for any level there is no fallback, so the expected numbers can only come from
  // the membership.
  useVipLevelConfig: (): ReturnType<typeof levelFees.useVipLevelConfig> => ({
    vipLevelFeeConfig: [],
    vipLevelFeeConfigMap: { none: undefined },
  }),
}));

test('leveraged tokens have their own fees', () => {
  const spot = { coin_maker_fee_rate: '0.0005', coin_taker_fee_rate: '0.0005' };
  const leveraged = { leverage_maker_fee_rate: '0.001', leverage_taker_fee_rate: '0.0012' };
  dispatch(AccountAction.signIn, { userId: '1', membership: { vipLevel: 'vip1', ...spot, ...leveraged } });
  const feesOf = (isLeverage: boolean) => renderHook(() => useSpotFees({ isLeverage })).result.current;
  expect(feesOf(false)).toEqual({ maker: 0.0005, taker: 0.0005 });
  expect(feesOf(true)).toEqual({ maker: 0.001, taker: 0.0012 });
});
