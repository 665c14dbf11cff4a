/*
 * Drives the gates that stand before trading and card purchases, with their alerts shown in a
 * rendered `OverlayHost`. A refused attempt does two things that the tests rely on: it opens an
 * alert, and it reloads the verification data for the next attempt. Level changes are written
 * straight to the sandbox server, so the app's copy is outdated until it loads again. The server's
 * level outlasts a test, which is why the second test sets it back to 0.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of } from 'rxjs';
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import * as AccountService from '@/account/client/AccountService';
import { AccountAction, accountInfo, AccountRiskLevel } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import * as navigation from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import * as toasts from '@/component/toast/toast';
import { minute } from '@/network/clock/spans';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { Log } from '@/network/log/Log';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { setIdentityLauncher } from './identityKit';
import { checkEnableDWTShowNeedKYCAlert, checkEnableFiatDepositShowNeedKYCAlert } from './kycGates';
import { keepKycDataLoaded, kycData } from './kycSlice';
import { startKYCLevelTwo } from './startKYCLevelTwo';

const sandbox = accountServersForTests();
const setLevelOnServer = (kyc_level: number) =>
  fetch(`${sandbox.origin}/sandbox/wallet/state`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ kyc_level }),
  });
// The level is set before loading is switched on. Loading then stays on, so later tests get their
// data just by signing in.
beforeAll(async () => {
  await setLevelOnServer(0);
  keepKycDataLoaded();
});
beforeEach(() => {
  render(<OverlayHost />);
});

/** Whether the account may deposit, withdraw and trade. If not, an alert with the reason opens. */
const canTrade = () => {
  const currentData = kycData.read() ?? undefined;
  return checkEnableDWTShowNeedKYCAlert(accountInfo.read(), currentData, $st, undefined, 'en');
};

const waitForLevel = (level: number) => vi.waitFor(() => expect(kycData.read()?.kycLevel).toBe(level));

test('a high-risk user must pass level 2 before trading', async () => {
  const toast = vi.spyOn(toasts, 'toast').mockReturnValue();
  // Before the sign-in, there is no verification data.
  expect(canTrade()).toBe(false);
  expect(await screen.findByText(/still being read/)).toBeTruthy();

  // The request after the sign-in fails, and the next attempt to trade repeats it.
  const log = vi.spyOn(Log, 'w').mockReturnValue();
  sandbox.faults.add({ path: '/accountHost/user/get_kyc_info_v3', kind: 'errorCode', times: 1 });
  dispatch(AccountAction.signIn, { userId: '10000001', riskLevel: AccountRiskLevel.high });
  // Waits until the failure is logged, so that the single fault is used up before the next
  // attempt.
  await vi.waitFor(() => expect(log).toHaveBeenCalled());
  // Refused because no data was loaded; the same call starts the request that succeeds and brings
  // level 0.
  expect(canTrade()).toBe(false);
  await waitForLevel(0);
  // Replaces the external identity check: reports to the server that the user has passed.
  setIdentityLauncher(async ({ accessToken, onSuccess }) => {
    expect(accessToken).toBe('identity.10000001');
    await fetch(`${sandbox.origin}/accountServiceHost/user/sandbox_identity_result`, {
      method: 'POST',
      headers: { Authorization: demoAccount.awsToken, 'Content-Type': 'application/json' },
      body: JSON.stringify({ isPassed: true }),
    });
    // Called after the server has stored the result, so a reload from here on finds level 2.
    onSuccess?.({});
  });
  expect(canTrade()).toBe(false);
  expect(await screen.findByText(/identity level 2/)).toBeTruthy();
  // Confirming runs `startKYCLevelTwo`, since the high risk level makes level 2 the required one;
  // it reaches the launcher set above.
  await userEvent.click(screen.getByRole('button', { name: 'Verify identity' }));
  await waitForLevel(2);
  expect(canTrade()).toBe(true);
  // Shows the final result, as the documents aren't under review any more.
  expect(toast.mock.calls).toEqual([['Your identity is verified.']]);

  dispatch(AccountAction.signOut);
  expect(kycData.read()).toBeNull();
});

test('a level reached on another device counts from the next attempt', async () => {
  await setLevelOnServer(0);
  dispatch(AccountAction.signIn, { userId: '10000001', riskLevel: AccountRiskLevel.low });
  await waitForLevel(0);
  await setLevelOnServer(1);
  // Still judged by the level 0 in the store. The refused call reloads the data, which lets the
  // second attempt pass with level 1.
  expect(canTrade()).toBe(false);
  await waitForLevel(1);
  expect(canTrade()).toBe(true);
  dispatch(AccountAction.signOut);
});

test('while the app stays open, reloads the identity until its review has ended', () => {
  vi.useFakeTimers();
  // Registered at the start, so real timers come back and the user is signed out even if an
  // expectation fails.
  onTestFinished(() => {
    vi.useRealTimers();
    dispatch(AccountAction.signOut);
  });
  const levelTwo = { level: 2, result: 'PENDING', failReason: [] };
  const inReview = {
    kycLevel: 1,
    userLevel: undefined,
    OnlyKyc2: false,
    isNewUser: false,
    kycRegion: undefined,
    kycInfo: { levelInfo: [levelTwo] },
    lv2Info: levelTwo,
  };
  // `of` answers synchronously, so the data is in the store right after the sign-in and no waiting
  // is needed under fake timers.
  const request = vi.spyOn(AccountService, 'getKycData').mockReturnValue(of(inReview));
  getTradeDependencyInstance().appState.next(AppState.enterToForeground);
  dispatch(AccountAction.signIn, { userId: '10000001' });
  expect(kycData.read()).toEqual(inReview);
  request.mockReturnValue(of({ ...inReview, kycLevel: 2 }));
  vi.advanceTimersByTime(minute);
  expect(kycData.read()?.kycLevel).toBe(2);
  // One request after the sign-in and one after the minute.
  expect(request).toHaveBeenCalledTimes(2);
});

test('after a failed check of level 2, opens its result instead of the identity service', async () => {
  const launch = vi.fn<Parameters<typeof setIdentityLauncher>[0]>();
  setIdentityLauncher(launch);
  const navigate = vi.spyOn(navigation, 'navigate').mockReturnValue();
  const failed = { kycLevel: 1, lv2Info: { level: 2, result: 'FAILED', failReason: [] } };
  // The failed result is passed in directly, so this needs no sign-in or server state.
  await startKYCLevelTwo(undefined, '10000001', failed, $st, 'en');
  expect(navigate).toHaveBeenCalledExactlyOnceWith('KycResultPage');
  expect(launch).not.toHaveBeenCalled();
});

test('buying by card or bank transfer requires level 2, with a different text in English', async () => {
  const canBuy = (locale: string, kycLevel: number) =>
    checkEnableFiatDepositShowNeedKYCAlert({ kycLevel, lv2Info: undefined }, $st, locale);
  expect(canBuy('en', 2)).toBe(true);
  expect(canBuy('en', 1)).toBe(false);
  expect(await screen.findByText(/a full identity check/)).toBeTruthy();
  // The locale only selects the text: a language other than English gets the one that names level
  // 2.
  expect(canBuy('de', 1)).toBe(false);
  expect(await screen.findByText(/by card or bank transfer needs identity level 2/)).toBeTruthy();
});
