/*
 * Checks what account actions leave in the account data, and what the display functions, hooks and
 * navigation derive from it. The sign-out test calls `accountReducer` with a state of its own, and
 * the display and biometrics tests pass accounts as arguments. The tests that depend on the stored
 * user dispatch to the one store that the whole file shares, so they begin with
 * `AccountAction.init` instead of relying on what an earlier test left.
 */
import { render, renderHook, screen } from '@testing-library/react';
import { act } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { AccountCode } from '@/account/errors/inputChecks';
import { checkAndGetAccount } from '@/account/spare/checkAndGetAccount';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { ToastHost } from '@/component/toast/ToastHost';
import { Constants } from '@/platform/build/constants';
import {
  useAccountAvatar,
  useAccountInfoApiKey,
  useAccountInfoNameID,
  useInitializedAccountInfoUserId,
  useIsLogin,
} from './accountHooks';
import { AccountAction, type AccountIdentity, type AccountInfo, accountReducer } from './accountInfo';
import { displayAccount, displayNickname } from './displayAccount';
import { GotoSignInOrSignUpPage, GotoSignPage } from './signNavigation';
import { useAccountData } from './useAccountData';
import { useBioBindData } from './useBioBindData';

/**
 * Comes first in the lists below but isn't tagged `master`, so `useAccountData` must find the
 * sign-up address by its tag, not by its position.
 */
const email: AccountIdentity = {
  account: 'alice@mail.test',
  account_type: 'email',
  account_info_tag: 'bind',
};
const phone: AccountIdentity = {
  account: '+819012345678',
  account_type: 'phone_number',
  // The address with which the user signed up.
  account_info_tag: 'master',
};

afterEach(() => {
  // The flag is shared by the whole file, so it is reset here even if the test that sets it fails.
  Constants.isDunra = false;
});

// Browsers may be shared. Phones also keep the addresses of the last account.
test('after a sign-out, a browser keeps only data that simplifies the next sign-in', () => {
  const signedIn = accountReducer(
    { syncCurrency: 'EUR', favoriteSymbols: [] },
    { type: AccountAction.signIn, data: { userId: '1', accounts: [email], phoneAreaCode: '' } },
  );
  const refreshed = accountReducer(signedIn, { type: AccountAction.refreshInfo, data: { nickname: 'Al' } });
  expect(refreshed).toMatchObject({ userId: '1', nickname: 'Al', syncCurrency: 'EUR' });
  const { isInitialized, isSavedPrevious, phoneAreaCode, syncCurrency, ...rest } = accountReducer(refreshed, {
    type: AccountAction.signOut,
  });
  expect({ isInitialized, isSavedPrevious, phoneAreaCode, syncCurrency }).toEqual({
    isInitialized: true,
    // An account was used on this device before.
    isSavedPrevious: true,
    phoneAreaCode: '',
    syncCurrency: 'EUR',
  });
  // Whatever isn't named above must be empty after the sign-out, so a field that the reducer
  // forgets to clear fails here without being listed. Empty arrays are truthy: `favoriteSymbols`
  // has to be gone, not just `[]`.
  expect(Object.values(rest).filter(Boolean)).toEqual([]);
});

test('shows the email address, and masks it for others', () => {
  const accounts = [email, phone];
  expect(displayAccount({ accounts })).toBe('alice@mail.test');
  // The mask is four asterisks whatever it hides: here the two letters `ce`, in the phone number
  // below the three digits `234`.
  expect(displayAccount({ accounts }, true)).toBe('ali****@mail.test');
  expect(displayAccount({ accounts: [phone] }, true)).toBe('+81901****5678');
  expect(displayAccount({})).toBe('');
  expect(displayNickname({ accounts })).toBe('ali****@mail.test');
  expect(displayNickname({ accounts, nickname: 'Alice' })).toBe('Alice');
});

test('renders again only if the used part of the account changes', () => {
  const onRender = vi.fn();
  const { result } = renderHook(() => {
    onRender();
    return [
      useAccountInfoNameID(),
      useInitializedAccountInfoUserId(),
      useAccountAvatar(),
      useAccountInfoApiKey(),
    ];
  });
  const account = {
    userId: '1',
    nickname: 'Al',
    avatar: 'x',
    apiKey: { exchange: 'e', key_id: 'k', alias: '' },
  };
  // `void` drops the result of `dispatch`, as `act` would treat a returned promise as asynchronous
  // work to be awaited.
  act(() => void dispatch(AccountAction.init, account));
  const { userId, nickname, avatar, apiKey } = account;
  expect(result.current).toEqual([{ userId, nickname }, { userId, isInitialized: true }, avatar, apiKey]);
  // How many renders the first load takes doesn't matter, only that the next action adds none. No
  // hook above returns `referralCode`, so one that built a new object for each change of the store
  // would fail.
  const renderCount = onRender.mock.calls.length;
  act(() => void dispatch(AccountAction.refreshInfo, { referralCode: 'V1' }));
  expect(onRender).toHaveBeenCalledTimes(renderCount);
});

test('a user counts as signed in once the trading key is loaded', () => {
  const { result } = renderHook(() => ({ isLogin: useIsLogin(), data: useAccountData() }));
  act(() => void dispatch(AccountAction.init, { userId: '1', accounts: [email, phone] }));
  // The previous test put a key into the same store, so this also requires that `init` doesn't
  // keep it.
  expect(result.current.isLogin).toBe(false);
  act(
    () =>
      void dispatch(AccountAction.refreshInfo, {
        apiKey: { key_id: 'bot', exchange: '', alias: '' },
        otpState: 'BOUND',
      }),
  );
  expect(result.current.isLogin).toBe(true);
  // Email, phone, the address of the sign-up with its type, user id, country and authenticator state.
  expect(result.current.data).toEqual([
    email.account,
    phone.account,
    phone.account,
    'phone_number',
    '1',
    undefined,
    'BOUND',
  ]);
});

// The expected factors are undefined if none has to be added, or while loading.
test.each<[string, AccountInfo, string[] | undefined]>([
  ['one email address', { accounts: [email], otpState: 'UNBOUND' }, ['phone', 'otp']],
  ['one phone number', { accounts: [phone], otpState: 'UNBOUND' }, ['email', 'otp']],
  ['an authenticator', { accounts: [email], otpState: 'BOUND' }, undefined],
  ['two addresses', { accounts: [email, phone], otpState: 'UNBOUND' }, undefined],
  ['an unknown authenticator state', { accounts: [email] }, undefined],
])('second factors to add before binding biometrics, for a user with %s', (_name, account, keys) => {
  // The hook returns undefined, not an empty list, if nothing has to be added, and `?.` passes
  // that on to the comparison. Two addresses are enough even with the authenticator `UNBOUND`,
  // while a single email address leaves `phone` and `otp` to choose from.
  const { result } = renderHook(() => useBioBindData({ userId: '1', ...account }));
  expect(result.current?.bindData.map(({ key }) => key)).toEqual(keys);
});

test("the Dunra edition doesn't offer phone numbers as a second factor", () => {
  Constants.isDunra = true;
  // The same account as in the first row above, which gets `phone` and `otp`.
  const account: AccountInfo = { userId: '1', accounts: [email], otpState: 'UNBOUND' };
  const { result } = renderHook(() => useBioBindData(account));
  expect(result.current?.bindData).toEqual([{ key: 'otp', name: 'Authenticator app' }]);
});

test('trims valid accounts, and shows an error for invalid ones', async () => {
  // The error texts can only be found on the page if the host of the toasts is rendered before the
  // checks run.
  render(<ToastHost />);
  // Without an `AccountCode`, texts with "@" count as email addresses, others as phone numbers.
  expect(checkAndGetAccount(undefined, ' alice@mail.test ', $st)).toBe('alice@mail.test');
  expect(checkAndGetAccount(undefined, '+81 90 1234 5678', $st)).toBe('+81 90 1234 5678');
  // The code decides here: without it, `alice` has no "@" and would be reported as a wrong phone
  // number, as the empty text is below.
  expect(checkAndGetAccount(AccountCode.EMAIL, 'alice', $st)).toBeUndefined();
  expect(await screen.findByText('Please check the e-mail address')).toBeTruthy();
  expect(checkAndGetAccount(undefined, '', $st)).toBeUndefined();
  expect(await screen.findByText('Please check the phone number')).toBeTruthy();
});

test('guests are sent to sign-up, or to sign-in if an account was used before', () => {
  const dispatchNavigation = vi.fn();
  const navigation = {
    dispatch: dispatchNavigation,
    // Without an `index`, the last route counts as the current page, so `from` becomes `Deposit`
    // unless the caller passes its own.
    getState: () => ({ routes: [{ name: 'main' }, { name: 'Deposit' }] }),
  };
  dispatch(AccountAction.init, {});
  GotoSignInOrSignUpPage(navigation);
  dispatch(AccountAction.signIn, { userId: '1', accounts: [email] });
  // The sign-out leaves `isSavedPrevious` set. It is read anew at each call, so the same function
  // that opened sign-up above now opens sign-in.
  dispatch(AccountAction.signOut);
  GotoSignInOrSignUpPage(navigation, { coin: 'BTC' });
  // `isDirect` opens the form without the start page, `PreSignInPage`.
  GotoSignPage({ navigation, params: { from: 'main' }, isDirect: true, action: 'replace' });
  expect(dispatchNavigation.mock.calls).toMatchObject([
    [{ type: 'NAVIGATE', payload: { name: 'PreSignUpPage', params: { from: 'Deposit' } } }],
    [{ type: 'NAVIGATE', payload: { name: 'PreSignInPage', params: { from: 'Deposit', coin: 'BTC' } } }],
    [{ type: 'REPLACE', payload: { name: 'SignInV1', params: { from: 'main' } } }],
  ]);
});
