import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, waitFor } from '@testing-library/react';
import { type Observable, of, Subject, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { getKeysMd5 } from '@/account/deviceKeys/getKeysMd5';
import { lendBiometrics } from '@/account/deviceKeys/lendBiometricsForTests';
import { goBack, navigationContainerRef } from '@/base/route/navigation';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { Passkey } from '@/platform/proof/passkeyModule';
import type { StepPageParams } from './pages/stepPages';
import { requestVerification } from './requestVerification';
import * as confirm from './transactions/confirmStep';
import { WithdrawSession } from './transactions/withdrawSessions';

const Stack = createNativeStackNavigator();
const lost = { code: -1, message: 'lost', isUnknown: true };

const open = vi.fn<typeof AccountService.generateMfaParams>();
const withdraw = vi.fn<typeof AccountService.withdraw>();
beforeEach(() => {
  setDependenciesForTests('http://127.0.0.1:9');
  open.mockReset();
  withdraw.mockReset().mockReturnValue(of('sent'));
  vi.spyOn(AccountService, 'generateMfaParams').mockImplementation(open);
  vi.spyOn(AccountService, 'withdraw').mockImplementation(withdraw);
  vi.spyOn(confirm, 'confirmStep').mockReturnValue(of({}));
  vi.spyOn(Passkey, 'isSupported').mockReturnValue(true);
  render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator>
        {['main', 'PasskeyAuthPage', 'MultiVerifyCodesPage'].map((name) => (
          <Stack.Screen key={name} name={name}>
            {() => name}
          </Stack.Screen>
        ))}
      </Stack.Navigator>
    </NavigationContainer>,
  );
});

const asksFor = (verify_type: string, txn_id: string) =>
  of({ txn_id, verify_items: [{ step: 1, items: [{ verify_type }] }] });

const prove = (amount: string) => {
  const told = { next: vi.fn(), error: vi.fn(), complete: vi.fn() };
  requestVerification(WithdrawSession, (session, { deviceInfo }) =>
    session.start({ amount }, deviceInfo),
  ).subscribe(told);
  return told;
};

const pages = () => navigationContainerRef.getRootState()?.routes.map(({ name }) => name);
/** The step that the user sees, once it is that of a transaction. */
const stepOf = (txnId: string) =>
  waitFor(() => {
    const step = navigationContainerRef.getCurrentRoute()?.params as StepPageParams | undefined;
    expect(step?.requestParams.transaction?.txn_id).toBe(txnId);
    return step!;
  });

test('who has no passkey at hand goes on with codes, whatever becomes of the first session', async () => {
  const keys = lendBiometrics();
  await keys.saveBiometricKey('key');
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(keys);
  open.mockReturnValueOnce(asksFor('passkey', 'first')).mockReturnValueOnce(asksFor('email', 'second'));
  const told = prove('1');
  const { requestParams: old, verifyAnotherWay } = await stepOf('first');
  act(() => verifyAnotherWay?.());
  const { requestParams } = await stepOf('second');
  act(() => {
    old.cancel();
    old.verify({ params: 'late' });
  });
  expect(pages()).toEqual(['main', 'MultiVerifyCodesPage']);
  expect(told.complete).not.toHaveBeenCalled();

  act(() => requestParams.verify({ email_code: '1' }));
  expect(told.next).toHaveBeenCalledExactlyOnceWith('sent');
  expect(withdraw).toHaveBeenCalledExactlyOnceWith({ amount: '1', txn_id: 'second' });
  expect(pages()).toEqual(['main']);
  const asked = { biometric_key: getKeysMd5('key'), device_info: expect.objectContaining({ os: 'web' }) };
  expect(open.mock.calls).toMatchObject([[{ ...asked, ext: '' }], [{ ...asked, ext: 'other' }]]);
});

test('who has chosen codes can go back to the passkey, until the action is on its way', async () => {
  const answer = new Subject<string>();
  withdraw.mockReturnValue(answer);
  open.mockReturnValue(asksFor('passkey', 'last'));
  open.mockReturnValueOnce(asksFor('passkey', 'early')).mockReturnValueOnce(asksFor('email', 'codes'));
  const told = prove('1');
  const early = await stepOf('early');
  act(() => early.verifyAnotherWay?.());
  const codes = await stepOf('codes');
  act(() => codes.verifyAnotherWay?.());
  const last = await stepOf('last');
  expect(pages()).toEqual(['main', 'PasskeyAuthPage']);
  act(() => last.requestParams.verify({ params: 'proof' }));
  act(() => last.verifyAnotherWay?.());
  act(() => answer.next('sent'));
  expect(told.next).toHaveBeenCalledExactlyOnceWith('sent');
  expect(withdraw).toHaveBeenCalledOnce();
  expect(open.mock.calls.map(([{ ext }]) => ext)).toEqual(['', 'other', '']);
});

test('an action that is still on its way closes no page of the next proof when it ends', async () => {
  const answer = new Subject<string>();
  withdraw.mockReturnValueOnce(answer);
  open.mockReturnValueOnce(asksFor('email', 'first')).mockReturnValueOnce(asksFor('email', 'second'));
  const first = prove('1');
  const { requestParams } = await stepOf('first');
  act(() => requestParams.verify({ email_code: '1' }));
  act(goBack);
  const second = prove('2');
  const next = await stepOf('second');
  act(() => answer.next('sent late'));
  expect(first.next).toHaveBeenCalledExactlyOnceWith('sent late');
  expect(pages()).toEqual(['main', 'MultiVerifyCodesPage']);

  act(() => next.requestParams.verify({ email_code: '2' }));
  expect(second.next).toHaveBeenCalledExactlyOnceWith('sent');
});

test.each<[string, boolean, () => void]>([
  ['the proofs', false, () => open.mockReturnValue(throwError(() => lost))],
  ['the action', true, () => withdraw.mockReturnValue(throwError(() => lost) as Observable<never>)],
])(
  'an answer to %s that is lost leaves it unknown whether coins have moved: %s',
  async (_, isUnknown, lose) => {
    open.mockReturnValue(of({ txn_id: 't' }));
    lose();
    const { error } = prove('1');
    await waitFor(() => expect(error).toHaveBeenCalledExactlyOnceWith({ ...lost, isUnknown }));
  },
);

test('too many wrong answers are told at once from then on, before anybody gets codes', async () => {
  const locked = { code: -109907, message: 'account locked', data: { un_used: 0, incr_ex: 1800 } };
  open.mockReturnValue(throwError(() => locked));
  const first = prove('1');
  await waitFor(() => expect(first.error).toHaveBeenCalledOnce());
  const second = prove('1');
  expect(second.error).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(locked));
  expect(open).toHaveBeenCalledOnce();
  notifyUserChange();
  await waitFor(() => expect(prove('1').error).toHaveBeenCalled());
  expect(open.mock.calls.length).toBeGreaterThan(1);
});
