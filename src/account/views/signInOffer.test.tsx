/*
 * Exercises the offer to sign in, the reports about a user, the placeholder for device data and
 * the bot check. The first test drives a hook and a rendered sheet, while the others call
 * functions directly and look at spies or emitted values. The guest test comes before the one that
 * dispatches sign-ins, because the hook's flag is true once a user id is known.
 */
import { render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { reportReCaptchaAssessment, useRiskControlData } from '@/account/spare/riskData';
import { AccountAction } from '@/account/state/accountInfo';
import { appsFlyerMiddleware } from '@/account/state/appsFlyerMiddleware';
import { dispatch } from '@/base/store/store';
import { LANGUAGE_LOADED, localeData } from '@/base/texts/localeData';
import { SheetHost } from '@/component/sheet/SheetHost';
import * as collector from '@/network/report/collector';
import { useLoginRegisterSheet } from './useLoginRegisterSheet';

test('asks guests to sign in, and returns to the same page', async () => {
  const dispatchNavigation = vi.fn();
  const navigation = { dispatch: dispatchNavigation, getState: () => undefined };
  render(<SheetHost />);
  const { result } = renderHook(() => useLoginRegisterSheet(navigation, { name: 'Feed' }, 'To like posts'));
  const [isSignedIn, open] = result.current;
  expect(isSignedIn).toBe(false);
  open();
  expect(await screen.findByText('To like posts')).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: 'Sign in' }));
  // `toMatchObject` ignores further fields of the action but compares array lengths, so a second
  // dispatch would fail here.
  expect(dispatchNavigation.mock.calls).toMatchObject([
    [{ payload: { name: 'PreSignInPage', params: { from: 'Feed' } } }],
  ]);
});

test("reports the user's id and language for install attribution", () => {
  const collect = vi.spyOn(collector, 'collect').mockReturnValue();
  const subscription = appsFlyerMiddleware();
  // Nothing is reported until the account's `uid` is known.
  dispatch(AccountAction.signIn, { userId: '1' });
  expect(collect).not.toHaveBeenCalled();
  // The user id is the same as before and only `uid` is new, so a repeated id must not suppress
  // the report.
  dispatch(AccountAction.signIn, { userId: '1', uid: 7 });
  dispatch(LANGUAGE_LOADED, localeData.read());
  // Unsubscribing before the comparison keeps a mismatch there from leaving the subscription
  // active.
  subscription.unsubscribe();
  // The user's id, and additional data.
  expect(collect.mock.calls.map(([{ data }]) => data)).toEqual([
    '1',
    { userid: '1', uid: 7 },
    { locale: 'en' },
  ]);
});

test('the placeholder for device data is empty', async () => {
  // Despite its name, it uses no React hooks.
  const { calcEnvSign, calcEnvData } = useRiskControlData();
  // `firstValueFrom` rejects if nothing is emitted, so this also proves that a value arrives.
  expect(await firstValueFrom(calcEnvSign())).toBe(0);
  expect(await firstValueFrom(calcEnvData())).toBe('');
});

test('ignores a failed bot check', async () => {
  const assess = vi.spyOn(AccountService, 'recaptchaAssessment');
  assess.mockReturnValue(throwError(() => new Error('rejected')));
  // If the error weren't caught, the test run would fail.
  reportReCaptchaAssessment('login', 'sign_in');
  // The token may be any string. The first argument, "login", isn't part of the request.
  const request = { captcha_token: expect.any(String), ex_action: 'sign_in' };
  await vi.waitFor(() => expect(assess).toHaveBeenCalledWith(request));
});
