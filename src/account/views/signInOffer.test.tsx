import { render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { reportReCaptchaAssessment, useRiskControlData } from '@/account/spare/sessions';
import { AccountAction } from '@/account/state/accountInfo';
import { appsFlyerMiddleware } from '@/account/state/appsFlyerMiddleware';
import { dispatch } from '@/base/store/store';
import { LANGUAGE_LOADED, localeData } from '@/base/texts/localeData';
import { SheetHost } from '@/component/sheet/SheetHost';
import * as collector from '@/network/report/collector';
import { useLoginRegisterSheet } from './useLoginRegisterSheet';

test('a guest is asked to sign in, and comes back to the same page', async () => {
  const go = vi.fn();
  const navigation = { dispatch: go, getState: () => undefined };
  render(<SheetHost />);
  const { result } = renderHook(() => useLoginRegisterSheet(navigation, { name: 'Feed' }, 'To like posts'));
  const [isSignedIn, open] = result.current;
  expect(isSignedIn).toBe(false);
  open();
  expect(await screen.findByText('To like posts')).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: 'Sign in' }));
  expect(go.mock.calls).toMatchObject([[{ payload: { name: 'PreSignInPage', params: { from: 'Feed' } } }]]);
});

test('install attribution learns who the user is, and which language they read', () => {
  const collect = vi.spyOn(collector, 'collect').mockReturnValue();
  const running = appsFlyerMiddleware();
  dispatch(AccountAction.signIn, { userId: '1' });
  expect(collect).not.toHaveBeenCalled();
  dispatch(AccountAction.signIn, { userId: '1', uid: 7 });
  dispatch(LANGUAGE_LOADED, localeData.read());
  running.unsubscribe();
  expect(collect.mock.calls.map(([{ data }]) => data)).toEqual([
    '1',
    { userid: '1', uid: 7 },
    { locale: 'en' },
  ]);
});

test('forms without device data send none', async () => {
  const { calcEnvSign, calcEnvData } = useRiskControlData();
  expect(await firstValueFrom(calcEnvSign())).toBe(0);
  expect(await firstValueFrom(calcEnvData())).toBe('');
});

test('a judgement that cannot be had troubles nobody', async () => {
  const assess = vi.spyOn(AccountService, 'recaptchaAssessment');
  assess.mockReturnValue(throwError(() => new Error('refused')));
  reportReCaptchaAssessment('login', 'sign_in');
  const request = { captcha_token: expect.any(String), ex_action: 'sign_in' };
  await vi.waitFor(() => expect(assess).toHaveBeenCalledWith(request));
});
