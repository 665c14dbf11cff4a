/*
 * Runs the identity verification against the sandbox servers and watches the hooks that tell pages
 * what is allowed. The form, the check result and the reset go to the server; `refreshKycData`
 * then loads the record, and the rendered hooks follow. The tests must run in this order, as the
 * second one builds on the sign-in and the level 1 gained in the first.
 */
import { NavigationContainer } from '@react-navigation/native';
import { act, renderHook } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { useRedirectAfterKycCheck } from '@/account/spare/kycRedirect';
import { getResetOtpSumsubToken } from '@/account/spare/resetOtpToken';
import { AccountAction, AccountRiskLevel } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import * as navigation from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import {
  refreshKycData,
  useHasKyc as useCanDeposit,
  useKycData,
  useKycSupport as useIsVerified,
} from './kycSlice';
import { resetKYC2, saveKYCLevel1 } from './requests';
import { useKYCFinalFailedInfo } from './useKYCFinalFailedInfo';

const sandbox = accountServersForTests();

test('level 1 is applied for with a form, and gives access to pages that require it', async () => {
  const { result } = renderHook(
    () => ({ open: useRedirectAfterKycCheck(), isVerified: useIsVerified(), canDeposit: useCanDeposit() }),
    { wrapper: NavigationContainer },
  );
  // Replaced, so that calls are recorded without a page being opened.
  const navigateTo = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  // At a low risk level, level 1 is enough.
  act(() => void dispatch(AccountAction.init, { userId: '10000001', riskLevel: AccountRiskLevel.low }));
  // Without a level, the page isn't opened.
  result.current.open('Deposit', { coin: 'BTC' });
  expect(navigateTo).not.toHaveBeenCalled();

  await expect(firstValueFrom(saveKYCLevel1({ region: 'USA' }))).rejects.toMatchObject({
    message: 'KYC_NOT_SUPPORT_US_REGION_ERROR',
  });
  await firstValueFrom(saveKYCLevel1({ region: 'JPN' }));
  refreshKycData({ origin: 'test' });
  // The loading goes on in the background, so the hooks are polled until both conditions turn
  // true.
  await vi.waitFor(() => expect(result.current).toMatchObject({ isVerified: true, canDeposit: true }));
  // Read from `result.current` again, since a new render replaces the returned function.
  result.current.open('Deposit', { coin: 'BTC' });
  expect(navigateTo).toHaveBeenCalledWith('Deposit', { coin: 'BTC' });
});

test('shows why verification failed, until it is restarted', async () => {
  // The previous test has signed the user in.
  const { result } = renderHook(() => useKYCFinalFailedInfo(useKycData()));
  const access = renderHook(() => ({ isVerified: useIsVerified(), canDeposit: useCanDeposit() })).result;
  // Simulates a failed identity check.
  await fetch(`${sandbox.origin}/accountServiceHost/user/sandbox_identity_result`, {
    method: 'POST',
    headers: { Authorization: demoAccount.awsToken, 'Content-Type': 'application/json' },
    body: JSON.stringify({ isPassed: false }),
  });
  refreshKycData({ origin: 'test' });
  await vi.waitFor(() => expect(result.current).toMatch(/face and the photo/));
  // Level 1 remains. At a high risk level, deposits require level 2.
  expect(access.current).toEqual({ isVerified: true, canDeposit: true });
  // The test changes only the risk level: the same level 1 still counts as verified but no longer
  // suffices for deposits.
  act(() => void dispatch(AccountAction.refreshInfo, { riskLevel: AccountRiskLevel.high }));
  expect(access.current).toEqual({ isVerified: true, canDeposit: false });

  // Failing level 2 doesn't prevent the identity check that is required to reset an authenticator.
  expect(await firstValueFrom(getResetOtpSumsubToken())).toMatch(/^identity/);
  await firstValueFrom(resetKYC2('10000001'));
  // Loads the record after the reset; the failure text must then give way to undefined.
  refreshKycData({ origin: 'test' });
  await vi.waitFor(() => expect(result.current).toBeUndefined());
});
