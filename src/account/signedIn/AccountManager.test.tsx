import { renderHook } from '@testing-library/react';
import { firstValueFrom, lastValueFrom, Subject } from 'rxjs';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { accountStore } from '@/account/client/accountStore';
import { signInAsDemo } from '@/account/client/answerAsUserForTests';
import { HMAccount } from '@/account/client/HMAccount';
import { kycData } from '@/account/kyc/kycSlice';
import { AccountAction, accountInfo } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import {
  changePermissionInfo,
  defaultPermissionInfo,
  initPermissionInfo,
} from '@/account/state/permissionInfo';
import { useVipLevel } from '@/account/vip/levels';
import { DataReportTool } from '@/base/report/DataReportTool';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { secureStore } from '@/base/store/secureStore';
import { dispatch } from '@/base/store/store';
import { pendingChangeStore } from '@/change/recovery/pendingChangeStore';
import * as asking from '@/component/alert/showQuestion';
import { syncServerTime } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { userChange$ } from '@/network/user/userChange';
import { Constants } from '@/platform/build/constants';
import { httpClient } from '@/platform/connection/httpClient';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { demoUserId } from '../../../sandbox/core/demoAccount';
import { accountDependency } from './accountDependency';
import { AccountManager } from './AccountManager';
import { createUserTokens } from './userTokens';
import { watchSignIn } from './watchSignIn';

/** Simulates changes by another browser tab. */
const otherTab = vi.hoisted(() => ({ notify: (_name: string) => {} }));
vi.mock('@/base/store/secureStore', async (load) => {
  const { secureStore: store } = await load<typeof import('@/base/store/secureStore')>();
  const onChangeElsewhere = (notify: typeof otherTab.notify) => {
    otherTab.notify = notify;
  };
  return { secureStore: { ...store, onChangeElsewhere } };
});

const returnFromSignIn = vi.hoisted(() => vi.fn());
vi.mock('@/account/state/signPages', () => ({ returnFromSignIn: returnFromSignIn }));

const sandbox = accountServersForTests(accountDependency);
afterAll(async () => {
  // Requests about the signed-in user would otherwise continue after the tests.
  // `true` signs out on the server too, which developer builds otherwise don't.
  await firstValueFrom(AccountManager.shared.signOut(true));
});
beforeEach(async () => {
  sandbox.faults.clear();
  await AccountManager.shared.initAccountInfo();
});

const signInClient = (client: HMAccount) => signInAsDemo(client, sandbox.origin);

/**
 * Signs in like the sign-in page. The sandbox sends another code only after a minute, so shift its clock before a second sign-in
 * in the same test.
 */
const signIn = async () => {
  const { hmAccount, requestAccountInfo } = AccountManager.shared;
  await signInClient(hmAccount);
  dispatch(AccountAction.signIn, await firstValueFrom(requestAccountInfo()));
};

/** Presses the only button of the alert about an expired sign-in. */
const signInAgain = ([, choices]: Parameters<typeof asking.alertWithChoices> | [] = []) => {
  const answer = choices?.[0]?.answer;
  expect(answer).toBeTypeOf('function');
  if (typeof answer === 'function') answer();
};

test('a failed membership request returns the last one, the default one, or undefined', async () => {
  await signIn();
  // Skips the delays between retries.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  sandbox.faults.add({ path: '/rebateHost/vip', kind: 'errorCode' });
  const loadWithTimers = async (useDefaultDataOnError: boolean) => {
    const onEnd = vi.fn();
    const pendingResult = AccountManager.shared.getMembership({ useDefaultDataOnError }).finally(onEnd);
    await vi.waitFor(async () => {
      await vi.advanceTimersByTimeAsync(5000);
      expect(onEnd).toHaveBeenCalled();
    });
    return await pendingResult;
  };
  // `false`: no fallback.
  expect(await loadWithTimers(false)).toBeUndefined();
  expect(accountInfo.read().membership).toBeUndefined();
  expect(await loadWithTimers(true)).toMatchObject({ vipLevel: 'vip0' });
  expect(accountInfo.read().membership).toMatchObject({ vipLevel: 'vip0' });
  // The default membership is used for fees, but its level isn't shown.
  expect(renderHook(useVipLevel).result.current.current).toBeUndefined();
  dispatch(AccountAction.membership, { membership: { vipLevel: 'vip3' } });
  expect(await loadWithTimers(true)).toEqual({ vipLevel: 'vip3' });
  vi.useRealTimers();
});

test('loads all data of the signed-in user, and restores it after a restart', async () => {
  await signIn();
  AccountManager.shared.refreshAccountInfo();
  await vi.waitFor(() =>
    expect(accountInfo.read()).toMatchObject({
      nickname: 'Demo',
      apiKey: { exchange: 'velkor.v2', alias: '' },
      riskLevel: 'low',
      otpState: 'UNBOUND',
      isKol: false,
      referralCode: expect.stringMatching(/^V/),
      recommender_code: '',
      membership: { vipLevel: 'vip1' },
      rebateLevel: { currentLevel: { level: '30' }, nextLevel: { level: 'pro' } },
      favoriteSymbols: [{ base: 'BTC', quote: 'USDT' }, { base: 'ETH' }, { base: 'BNB' }],
    }),
  );
  // Amounts are never stored.
  const storedAccounts: unknown = JSON.parse(
    JSON.stringify(accountInfo.read(), (name, value) => (name.endsWith('_amount') ? undefined : value)),
  );
  await AccountManager.shared.initAccountInfo();
  expect(accountInfo.read()).toEqual(storedAccounts);
  expect(await firstValueFrom(accountDependency.getTradingToken())).toMatchObject({
    awsToken: expect.any(String),
    tradingToken: expect.any(String),
  });
});

test('retries loading the account after a sign-in, until the user signs out', async () => {
  const { hmAccount, requestAccountInfo, signOut } = AccountManager.shared;
  await signInClient(hmAccount);
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  sandbox.faults.add({ path: '/accountServiceHost/account/user_info', kind: 'serverError', times: 3 });
  const loadWithTimers = async () => {
    const onEnd = vi.fn();
    const pendingResult = lastValueFrom(requestAccountInfo(), { defaultValue: undefined }).finally(onEnd);
    await vi.waitFor(async () => {
      await vi.advanceTimersByTimeAsync(5000);
      expect(onEnd).toHaveBeenCalled();
    });
    return await pendingResult;
  };
  expect(await loadWithTimers()).toMatchObject({ nickname: 'Demo' });
  sandbox.faults.add({ path: '/accountServiceHost/account/user_info', kind: 'serverError' });
  const pendingAccount = loadWithTimers();
  await firstValueFrom(signOut(true));
  expect(await pendingAccount).toBeUndefined();
  vi.useRealTimers();
});

test('distinguishes a failed account service from a lost connection when a token is renewed', async () => {
  await signIn();
  for (const [kind, code] of [
    ['drop', 'ERR_NETWORK'],
    ['serverError', 500],
    ['tooMany', 429],
  ] as const) {
    sandbox.faults.clear();
    sandbox.faults.add({ path: '/accountServiceHost', kind });
    const token = firstValueFrom(AccountManager.shared.getAccessToken({ mustRenew: true }));
    await expect(token).rejects.toMatchObject({ code });
  }
});

test("signs out without a connection, and removes the user's name in browsers", async () => {
  await signIn();
  sandbox.faults.add({ path: '/accountServiceHost', kind: 'drop' });
  await firstValueFrom(AccountManager.shared.signOut(true));
  // `isSavedPrevious` only says that a user has signed in before.
  expect(accountInfo.read()).toMatchObject({ isInitialized: true, isSavedPrevious: true });
  expect(JSON.stringify(accountInfo.read())).not.toMatch(/demo/i);
  expect(await firstValueFrom(accountDependency.getAccessToken())).toBeUndefined();
});

test("removes the last user's data from a browser after a sign-out, or at the next start", async () => {
  const { signOut, initAccountInfo } = AccountManager.shared;
  const storeTraces = () => {
    for (const name of [`trade_choices/${demoUserId}`, 'SimpleFuturesInvestKey'])
      keyValueStore.set(name, '100');
  };
  const remainingTraces = () =>
    keyValueStore.keys().filter((name) => /trade_choices|SimpleFutures/.test(name));
  await signIn();
  const signedIn = keyValueStore.keys().map((name) => [name, keyValueStore.get(name) ?? ''] as const);
  storeTraces();
  await firstValueFrom(signOut(true));
  expect(remainingTraces()).toEqual([]);

  // Simulates a browser that was closed with a temporary sign-in.
  for (const [name, text] of signedIn) keyValueStore.set(name, text);
  storeTraces();
  const readAgain = vi.fn(remainingTraces);
  const subscription = userChange$.subscribe(readAgain);
  await initAccountInfo();
  subscription.unsubscribe();
  expect(remainingTraces()).toEqual([]);
  // The first page may have read the data before, so listeners are notified again.
  expect(readAgain).toHaveLastReturnedWith([]);
});

test('pending requests outlast a sign-out, and only their user can read them', async () => {
  const { signOut } = AccountManager.shared;
  const read = async () => {
    await pendingChangeStore.open();
    return pendingChangeStore.get('withdrawal');
  };
  await signIn();
  await pendingChangeStore.set('withdrawal', 'sent');
  await firstValueFrom(signOut(true));
  expect(await read()).toBeUndefined();
  dispatch(AccountAction.signIn, { userId: 'other' });
  expect(await read()).toBeUndefined();
  const stored = keyValueStore.keys().map((name) => `${name}: ${keyValueStore.get(name)}`);
  expect(stored.join()).not.toMatch(/withdrawal|sent/);
  dispatch(AccountAction.signOut);

  sandbox.clock.shift(61_000);
  syncServerTime(sandbox.clock.now());
  await signIn();
  expect(await read()).toBe('sent');
});

test("a slow sign-out doesn't sign out the next user", async () => {
  await signIn();
  const { hmAccount, signOut } = AccountManager.shared;
  const heldResponse = new Subject<object>();
  const logout = vi.spyOn(hmAccount, 'logout').mockReturnValue(firstValueFrom(heldResponse));
  const pendingSignOut = firstValueFrom(signOut(true));
  sandbox.clock.shift(61_000);
  syncServerTime(sandbox.clock.now());
  await signIn();
  heldResponse.next({});
  await pendingSignOut;
  expect(accountInfo.read().userId).toBeTruthy();
  logout.mockRestore();
});

test("a new sign-in removes the previous user's data before the new account is loaded", async () => {
  await signIn();
  changePermissionInfo({ ...defaultPermissionInfo, feed_delete: true });
  sandbox.clock.shift(61_000);
  syncServerTime(sandbox.clock.now());
  await signInClient(AccountManager.shared.hmAccount);
  expect(accountInfo.read().userId).toBeUndefined();
  // Restores stored permissions, if there are any.
  initPermissionInfo();
  expect(accountInfo.read().permissionInfo).toEqual(defaultPermissionInfo);
  expect(AccountManager.shared.getRefreshToken()).toEqual(expect.any(String));
});

test('does not return the account of an earlier sign-in after a new one', async () => {
  await signIn();
  const { hmAccount, requestAccountInfo } = AccountManager.shared;
  const earlierRequest = lastValueFrom(requestAccountInfo(), { defaultValue: 'nothing' });
  // Simulates another sign-in.
  hmAccount.signInCount += 1;
  expect(await earlierRequest).toBe('nothing');
  const outdatedRequest = requestAccountInfo(hmAccount.signInCount - 1);
  expect(await lastValueFrom(outdatedRequest, { defaultValue: 'nothing' })).toBe('nothing');
});

test("replaces a stored account that doesn't match the tokens", async () => {
  await signIn();
  const { userId, apiKey } = accountInfo.read();
  // Another browser tab can leave such an account behind.
  const other = { userId: 'other', apiKey: { exchange: 'x', key_id: 'of other', alias: '' }, isKol: true };
  // `false`: stored permanently, not only for this session.
  await accountStore.set(JSON.stringify(other), false);
  await AccountManager.shared.initAccountInfo();
  expect(accountInfo.read().userId).toBe('other');
  AccountManager.shared.refreshUserInfo();
  await vi.waitFor(() => expect(accountInfo.read()).toMatchObject({ userId, apiKey, isKol: false }));
});

const { KEY_ACCOUNT_TOKEN: tokenKey, KEY_ACCOUNT_INFO: accountKey } = LocalStorageKey;
/** Notifies the app that another tab has changed a stored value, and gives it time to react. */
const notifyTab = async (name: string) => {
  otherTab.notify(name);
  await new Promise((resolve) => setTimeout(resolve, 20));
};

test("stays signed in if the browser's storage has lost the account or doesn't respond", async () => {
  await signIn();
  const { userId } = accountInfo.read();
  await secureStore.remove(accountKey);
  await notifyTab(accountKey);
  vi.spyOn(secureStore, 'get').mockRejectedValue(new Error('It takes too long'));
  await notifyTab(tokenKey);
  expect(accountInfo.read().userId).toBe(userId);
  expect(AccountManager.shared.getRefreshToken()).toBeTruthy();
});

test('follows a sign-out and sign-in of another tab, and returns from the sign-in page', async () => {
  returnFromSignIn.mockClear();
  await signIn();
  const { userId } = accountInfo.read();
  const storedSecrets = await Promise.all([tokenKey, accountKey].map((name) => secureStore.get(name)));
  await secureStore.remove(tokenKey);
  await notifyTab(tokenKey);
  expect(accountInfo.read().userId).toBeUndefined();
  expect(returnFromSignIn).not.toHaveBeenCalled();
  await Promise.all([tokenKey, accountKey].map((name, i) => secureStore.set(name, storedSecrets[i] ?? '')));
  await notifyTab(accountKey);
  expect(accountInfo.read().userId).toBe(userId);
  await vi.waitFor(() => expect(returnFromSignIn).toHaveBeenCalledOnce());
});

test("signs out if the server doesn't respond", async () => {
  await signIn();
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const logout = vi.spyOn(AccountManager.shared.hmAccount, 'logout').mockReturnValue(new Promise(() => {}));
  const pendingSignOut = firstValueFrom(AccountManager.shared.signOut(true));
  // The sign-out waits five seconds for the server.
  await vi.advanceTimersByTimeAsync(5000);
  await pendingSignOut;
  expect(accountInfo.read().userId).toBeUndefined();
  expect(AccountManager.shared.getRefreshToken()).toBeUndefined();
  logout.mockRestore();
  vi.useRealTimers();
});

test('responses that arrive after the sign-out are ignored', async () => {
  await signIn();
  AccountManager.shared.refreshUserInfo();
  const membership = AccountManager.shared.getMembership();
  await firstValueFrom(AccountManager.shared.signOut());
  await membership;
  expect(accountInfo.read()).not.toHaveProperty('membership');
  expect(accountInfo.read().userId).toBeUndefined();
});

test('reports an expired sign-in once, and rejects all requests until the next one', async () => {
  const alert = vi.spyOn(asking, 'alertWithChoices');
  const { getAccessToken } = AccountManager.shared;
  await signIn();
  // The refresh token has expired by now.
  sandbox.clock.shift(31 * day);
  syncServerTime(sandbox.clock.now());
  const requests = [getAccessToken(), getAccessToken()].map((token) => firstValueFrom(token));
  // -16202: the sign-in has expired.
  const expired = { reason: { code: -16202 } };
  expect(await Promise.allSettled(requests)).toMatchObject([expired, expired]);
  // Private data is removed before the alert is shown.
  expect(accountInfo.read().userId).toBeUndefined();
  await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());

  signInAgain(alert.mock.calls[0]);
  await expect(firstValueFrom(getAccessToken())).rejects.toMatchObject({ message: 'sign expired' });
  await signIn();
  expect(await firstValueFrom(getAccessToken())).toEqual(expect.any(String));
  expect(alert).toHaveBeenCalledOnce();
});

test('a sign-in that was ended on another device ends with the next request to any service', async () => {
  const alert = vi.spyOn(asking, 'alertWithChoices');
  await signIn();
  const host = `${sandbox.origin}/accountServiceHost`;
  sandbox.clock.shift(61_000);
  syncServerTime(sandbox.clock.now());
  const otherDevice = new HMAccount({ clientId: 'app', deviceId: 'other phone', host });
  await signInClient(otherDevice);
  await otherDevice.logout_all();
  expect(accountInfo.read().userId).toBeTruthy();
  const bots = Network.get({
    url: `${sandbox.origin}/tradingBotApiHost/orders/`,
    authType: AuthType.Access,
  });
  await expect(firstValueFrom(bots)).rejects.toBeTruthy();
  expect(accountInfo.read().userId).toBeUndefined();
  await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());
});

test('refreshes the user when the app returns to the foreground, and detects a remote sign-out', async () => {
  await signIn();
  const watching = watchSignIn();
  const { appState } = getTradeDependencyInstance();
  const { accounts } = accountInfo.read();
  dispatch(AccountAction.refreshInfo, { accounts: [], otpState: undefined });
  expect(kycData.read()).toBeNull();
  appState.next(AppState.enterToForeground);
  await vi.waitFor(() => {
    expect(accountInfo.read()).toMatchObject({ accounts, otpState: expect.any(String) });
    expect(kycData.read()).toMatchObject({ kycLevel: expect.any(Number) });
  });
  sandbox.clock.shift(61_000);
  syncServerTime(sandbox.clock.now());
  const host = `${sandbox.origin}/accountServiceHost`;
  const otherDevice = new HMAccount({ clientId: 'app', deviceId: 'other phone', host });
  await signInClient(otherDevice);
  await otherDevice.logout_all();
  appState.next(AppState.enterToForeground);
  await vi.waitFor(() => expect(accountInfo.read().userId).toBeUndefined());
  watching.unsubscribe();
});

test("doesn't report an expired sign-in while the user is signing out", async () => {
  const alert = vi.spyOn(asking, 'alertWithChoices');
  await signIn();
  const { refreshUserInfo, signOut } = AccountManager.shared;
  const { request } = httpClient;
  const heldResponse = new Subject<void>();
  const onResponse = vi.fn();
  const requestSpy = vi.spyOn(httpClient, 'request').mockImplementation(async (options) => {
    const answer = await request(options);
    onResponse(options.url.replace(/.*\/|\?.*/g, ''));
    if (options.url.includes('/account/logout')) await firstValueFrom(heldResponse);
    return answer;
  });
  const pendingSignOut = firstValueFrom(signOut(true));
  // The server has ended the sign-in, but its response hasn't arrived yet.
  await vi.waitFor(() => expect(onResponse).toHaveBeenCalledWith('logout'));
  refreshUserInfo();
  await vi.waitFor(() => expect(onResponse).toHaveBeenCalledWith('refresh_token'));
  // Time in which an alert would appear.
  await new Promise((resolve) => setTimeout(resolve, 50));
  heldResponse.next();
  await pendingSignOut;
  expect(alert).not.toHaveBeenCalled();
  requestSpy.mockRestore();
});

test("confirming an old alert about an expired sign-in doesn't sign out the next user", async () => {
  const alert = vi.spyOn(asking, 'alertWithChoices');
  await signIn();
  AccountManager.shared.onSignExpired();
  await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());
  sandbox.clock.shift(61_000);
  syncServerTime(sandbox.clock.now());
  await signIn();
  signInAgain(alert.mock.calls[0]);
  expect(accountInfo.read().userId).toBeTruthy();
  expect(AccountManager.shared.getRefreshToken()).toBeTruthy();
});

test('a token of another device counts as an expired sign-in', async () => {
  const alert = vi.spyOn(asking, 'alertWithChoices');
  const report = vi.spyOn(DataReportTool, 'signOutDeviceIdChanged').mockReturnValue();
  await signIn();
  // Simulates tokens that were copied from another device.
  const host = `${sandbox.origin}/accountServiceHost`;
  const otherDevice = new HMAccount({ clientId: 'app', deviceId: 'other phone', host });
  await signInClient(otherDevice);
  const session = createUserTokens(otherDevice);
  await Promise.all(
    [session.getAccessToken(), session.getAccessToken()].map((token) => firstValueFrom(token)),
  );
  // Both requests succeed, but the device id in their token ends the sign-in.
  await expect(firstValueFrom(session.getAccessToken())).rejects.toMatchObject({ code: -16202 });
  // Another report of the expiry doesn't show a second alert.
  session.onSignExpired();
  await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());
  expect(report).toHaveBeenCalledWith(demoUserId, 'other phone', Constants.deviceId);
});
