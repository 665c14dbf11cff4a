/*
 * Tests `requestVerification` on a real navigation stack, while the account service and the
 * confirmation of steps are mocked. `startVerification` begins a withdrawal, `waitForStep` finds
 * the page that it opens, and the tests then call the functions in the page's parameters, as the
 * page would after a tap. The queued responses of `generateMfaParams` give each session its own
 * transaction id, by which the tests tell them apart.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, waitFor } from '@testing-library/react';
import { type Observable, of, Subject, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { getKeysMd5 } from '@/account/deviceKeys/getKeysMd5';
import { simulateBiometrics } from '@/account/deviceKeys/simulateBiometricsForTests';
import { goBack, navigationContainerRef } from '@/base/route/navigation';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { Passkey } from '@/platform/proof/passkeyModule';
import type { StepPageParams } from './pages/stepPages';
import { requestVerification } from './requestVerification';
import * as confirm from './transactions/confirmStep';
import { WithdrawSession } from './transactions/withdrawSessions';

const Stack = createNativeStackNavigator();
/**
 * Starts with `isUnknown: true`, so that a test can see it being set to false when the action
 * wasn't sent.
 */
const lostResponseError = { code: -1, message: 'lost', isUnknown: true };

const generateMfaParams = vi.fn<typeof AccountService.generateMfaParams>();
const withdraw = vi.fn<typeof AccountService.withdraw>();
beforeEach(() => {
  setDependenciesForTests('http://127.0.0.1:9');
  // Also drops responses that an earlier test queued with `mockReturnValueOnce` but didn't use.
  generateMfaParams.mockReset();
  withdraw.mockReset().mockReturnValue(of('sent'));
  vi.spyOn(AccountService, 'generateMfaParams').mockImplementation(generateMfaParams);
  vi.spyOn(AccountService, 'withdraw').mockImplementation(withdraw);
  // The server accepts every answer.
  vi.spyOn(confirm, 'confirmStep').mockReturnValue(of({}));
  vi.spyOn(Passkey, 'isSupported').mockReturnValue(true);
  // `main` comes first, so the stack starts there. The other two are the pages that `openStepPage`
  // chooses for a passkey and for codes. They only show their names, as the tests read the
  // parameters from the navigation state.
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

/** Response that starts a transaction with a single step. */
const requireStep = (verify_type: string, txn_id: string) =>
  of({ txn_id, verify_items: [{ step: 1, items: [{ verify_type }] }] });

/**
 * The subscription starts at once, so the returned mocks may already have been called, for example
 * if the account is known to be locked.
 */
const startVerification = (amount: string) => {
  const observer = { next: vi.fn(), error: vi.fn(), complete: vi.fn() };
  requestVerification(WithdrawSession, (session, { deviceInfo }) =>
    session.start({ amount }, deviceInfo),
  ).subscribe(observer);
  return observer;
};

/**
 * Names of the open pages, from the bottom of the stack to the top.
 */
const pages = () => navigationContainerRef.getRootState()?.routes.map(({ name }) => name);
/** Waits until the page shows a step of the transaction, and returns its parameters. */
const waitForStep = (txnId: string) =>
  waitFor(() => {
    const step = navigationContainerRef.getCurrentRoute()?.params as StepPageParams | undefined;
    // The page of an earlier step may still be open. Comparing the id makes `waitFor` retry until
    // the expected step has taken its place.
    expect(step?.requestParams.transaction?.txn_id).toBe(txnId);
    return step!;
  });

test('continues with codes instead of a passkey, and ignores the first session', async () => {
  // Requests contain a hash of the device's key.
  const keys = simulateBiometrics();
  await keys.saveBiometricKey('key');
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(keys);
  generateMfaParams
    .mockReturnValueOnce(requireStep('passkey', 'first'))
    .mockReturnValueOnce(requireStep('email', 'second'));
  const observer = startVerification('1');
  const { requestParams: firstRequest, verifyAnotherWay } = await waitForStep('first');
  // Ends the first session with `otherMethodError`, whereupon `requestVerification` starts the
  // second one without a passkey.
  act(() => verifyAnotherWay?.());
  const { requestParams } = await waitForStep('second');
  // The functions of the replaced page still exist, but must neither cancel nor answer the session
  // that has taken over.
  act(() => {
    firstRequest.cancel();
    firstRequest.verify({ params: 'late' });
  });
  expect(pages()).toEqual(['main', 'MultiVerifyCodesPage']);
  expect(observer.complete).not.toHaveBeenCalled();

  // Answers the only step. The mocks emit synchronously, so the withdrawal is sent and the page
  // closed when `act` returns, and nothing has to be awaited.
  act(() => requestParams.verify({ email_code: '1' }));
  expect(observer.next).toHaveBeenCalledExactlyOnceWith('sent');
  expect(withdraw).toHaveBeenCalledExactlyOnceWith({ amount: '1', txn_id: 'second' });
  expect(pages()).toEqual(['main']);
  const expectedRequest = {
    biometric_key: getKeysMd5('key'),
    device_info: expect.objectContaining({ os: 'web' }),
  };
  // `ext: 'other'` requests a verification without a passkey.
  expect(generateMfaParams.mock.calls).toMatchObject([
    [{ ...expectedRequest, ext: '' }],
    [{ ...expectedRequest, ext: 'other' }],
  ]);
});

test('switches between codes and passkey until the action was sent', async () => {
  // Keeps the withdrawal pending until the test emits a value, which leaves time to try another
  // switch.
  const withdrawResponse = new Subject<string>();
  withdraw.mockReturnValue(withdrawResponse);
  // Used once the two queued responses below are consumed, so the sessions get the ids `early`,
  // `codes` and `last` in this order.
  generateMfaParams.mockReturnValue(requireStep('passkey', 'last'));
  generateMfaParams
    .mockReturnValueOnce(requireStep('passkey', 'early'))
    .mockReturnValueOnce(requireStep('email', 'codes'));
  const observer = startVerification('1');
  const early = await waitForStep('early');
  act(() => early.verifyAnotherWay?.());
  const codes = await waitForStep('codes');
  act(() => codes.verifyAnotherWay?.());
  const last = await waitForStep('last');
  expect(pages()).toEqual(['main', 'PasskeyAuthPage']);
  act(() => last.requestParams.verify({ params: 'proof' }));
  // Has no effect any more, as the withdrawal is being sent.
  act(() => last.verifyAnotherWay?.());
  act(() => withdrawResponse.next('sent'));
  expect(observer.next).toHaveBeenCalledExactlyOnceWith('sent');
  expect(withdraw).toHaveBeenCalledOnce();
  // One request for each session: passkey, codes, and passkey again. A further switch during the
  // withdrawal would have added a fourth.
  expect(generateMfaParams.mock.calls.map(([{ ext }]) => ext)).toEqual(['', 'other', '']);
});

test("an action that finishes late doesn't close the page of the next verification", async () => {
  const withdrawResponse = new Subject<string>();
  withdraw.mockReturnValueOnce(withdrawResponse);
  generateMfaParams
    .mockReturnValueOnce(requireStep('email', 'first'))
    .mockReturnValueOnce(requireStep('email', 'second'));
  const first = startVerification('1');
  const { requestParams } = await waitForStep('first');
  act(() => requestParams.verify({ email_code: '1' }));
  // The user leaves the page while the withdrawal is being sent.
  act(goBack);
  // The first withdrawal is still pending here, so two sessions run at the same time.
  const second = startVerification('2');
  const next = await waitForStep('second');
  act(() => withdrawResponse.next('sent late'));
  expect(first.next).toHaveBeenCalledExactlyOnceWith('sent late');
  // Both sessions use the same kind of page, so its name can't tell them apart. `closeStepPage`
  // compares the `cancel` function instead, and leaves the second session's page open.
  expect(pages()).toEqual(['main', 'MultiVerifyCodesPage']);

  act(() => next.requestParams.verify({ email_code: '2' }));
  expect(second.next).toHaveBeenCalledExactlyOnceWith('sent');
});

// Each row has the response that gets lost, the expected `isUnknown`, and a function that
// simulates the loss.
test.each<[string, boolean, () => void]>([
  [
    'the verification data',
    false,
    () => generateMfaParams.mockReturnValue(throwError(() => lostResponseError)),
  ],
  [
    'the action',
    true,
    () => withdraw.mockReturnValue(throwError(() => lostResponseError) as Observable<never>),
  ],
])(
  'marks a lost response of %s as unknown only if the action was sent: %s',
  async (_, isUnknown, simulateError) => {
    // Without verification steps, the action is sent immediately.
    generateMfaParams.mockReturnValue(of({ txn_id: 't' }));
    // Has to follow the default response above, which it replaces in the first row.
    simulateError();
    const { error } = startVerification('1');
    await waitFor(() => expect(error).toHaveBeenCalledExactlyOnceWith({ ...lostResponseError, isUnknown }));
  },
);

test('reports a locked account immediately, without sending codes, until the user changes', async () => {
  // No attempts are left, and the account is locked for 1800 seconds.
  const locked = { code: -109907, message: 'account locked', data: { un_used: 0, incr_ex: 1800 } };
  generateMfaParams.mockReturnValue(throwError(() => locked));
  const first = startVerification('1');
  await waitFor(() => expect(first.error).toHaveBeenCalledOnce());
  // The first failure has saved the lock for `WithdrawSession`, so this one fails synchronously,
  // before any request.
  const second = startVerification('1');
  // The remaining time is rounded up: with 1799.9 seconds left, `incr_ex` is still 1800, which the
  // message shows as 30 minutes.
  expect(second.error).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ ...locked, message: expect.stringContaining('30 min') }),
  );
  expect(generateMfaParams).toHaveBeenCalledOnce();
  // Clears the saved locks, as another user's account may not be locked.
  notifyUserChange();
  // Each retry of `waitFor` starts another verification, so the number of requests isn't fixed,
  // and the next line only expects more than one.
  await waitFor(() => expect(startVerification('1').error).toHaveBeenCalled());
  expect(generateMfaParams.mock.calls.length).toBeGreaterThan(1);
});
