import { render, renderHook, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { KycData } from '@/account/kyc/KycData';
import { actionName, dispatch } from '@/base/store/store';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { toBonus } from '@/rewards/bonuses/bonuses';
import { useStartWithBonus } from './useStartWithBonus';

test('does not ask for verification while the identity level is loading', async () => {
  render(<OverlayHost />);
  const start = vi.fn();
  const { result } = renderHook(() => useStartWithBonus());
  const bonus = toBonus({ kyc_level: 1, bonus_amount: '100' });
  // Without a required level, the start is returned unchanged.
  expect(result.current({ ...bonus, kyc_level: 0 }, start)).toBe(start);
  // Nobody is signed in, so the identity level isn't known. The returned function then stops before it uses its argument.
  await result.current(bonus, start)({} as never);
  expect(await screen.findByText(/still being read/)).toBeTruthy();
  expect(start).not.toHaveBeenCalled();
});

test('asks for verification unless the exchange exempts the user', () => {
  const start = vi.fn();
  const bonus = toBonus({ kyc_level: 2, bonus_amount: '100' });
  // User level 99 is exempt.
  for (const [userLevel, isAsked] of [
    [0, true],
    [99, false],
  ] as const) {
    dispatch(actionName<Partial<KycData>>('TYPE_KYC_DATA_LOADED'), { kycLevel: 0, userLevel });
    const { result } = renderHook(() => useStartWithBonus());
    expect(result.current(bonus, start) !== start).toBe(isAsked);
  }
});
