/*
 * Runs `changePassword` against a simulated session that keeps the account's password in
 * `storedPassword`. The session makes two requests in turn, for the current and for the new
 * password. `changePassword` answers the first itself, while the tests answer the second through
 * the step from `useNewPasswordStep` or by typing into the real page. They then compare the
 * callbacks with the stored password. `storedPassword` and `lostMessage` outlive a test, so a new
 * test has to set both unless it relies on what the tests before it left.
 */
import { act, renderHook, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { SessionAnswer, SessionHandler } from '@/account/protocol/SessionStep';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { openPageForTests } from '@/account/views/openPageForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { changePassword } from './changePassword';
import { useNewPasswordStep } from './newPasswordStep';
import SetPasswordPage from './SetPasswordPage';

const wrongPassword = { code: -4201, message: 'wrong password' };
/** The account's password on the simulated server. */
let storedPassword = 'First2026';
const networkError = { code: -99900, message: 'Network Error' };
/** Loses the request with the new password, or only the response to it. */
let lostMessage: 'request' | 'answer' | undefined;

/** Simulates the account service's session. */
const simulateSession = async (handler: SessionHandler) => {
  // The promise settles when the handler calls its second or third argument. Failing a request
  // therefore ends the whole simulated session with that error.
  const requestCredential = (kind: string) =>
    new Promise<SessionAnswer>((resolve, reject) => handler({ require: [kind] }, resolve, reject));
  const { password } = await requestCredential('verify_password');
  // A wrong password ends the session before the new one is requested. `isReplaced` needs this
  // order to find out whether the old password still works.
  if (password !== storedPassword) throw wrongPassword;
  const newPassword = await requestCredential('password_secret');
  // A lost request leaves the password as it was, while a lost answer comes after the change. Both
  // end in the same error, so the error alone doesn't tell them apart.
  if (lostMessage !== 'request') storedPassword = String(newPassword.password);
  if (lostMessage) throw networkError;
};

const startChange = (current: string) => {
  const callbacks = { onChanged: vi.fn(), onRejected: vi.fn(), onCancel: vi.fn(), onChosen: vi.fn() };
  changePassword({ account: 'alice@mail.test', current, ...callbacks });
  return callbacks;
};

test('changes the password after checking the current one, unless the user cancels or signs out', async () => {
  vi.spyOn(AccountManager.shared.hmAccount, 'changePassword').mockImplementation(simulateSession);
  // The step for which the page asks for a new password.
  const { result: step } = renderHook(useNewPasswordStep);

  const rejectedChange = startChange('wrong');
  await waitFor(() => expect(rejectedChange.onRejected).toHaveBeenCalledWith(wrongPassword));
  // The session has failed at its first request, so no step was set.
  expect(step.current).toBeUndefined();

  const cancelled = startChange('First2026');
  await waitFor(() => expect(step.current).toMatchObject({ account: 'alice@mail.test' }));
  await act(async () => step.current?.cancel());
  expect(cancelled.onCancel).toHaveBeenCalledOnce();
  expect([step.current, storedPassword]).toEqual([undefined, 'First2026']);

  const unfinishedChange = startChange('First2026');
  await waitFor(() => expect(step.current).toBeDefined());
  // Here nobody calls the step's `cancel`. The open session listens for the user change itself and
  // ends with the same cancellation.
  await act(async () => notifyUserChange());
  expect(unfinishedChange.onCancel).toHaveBeenCalledOnce();
  expect([step.current, storedPassword]).toEqual([undefined, 'First2026']);

  const changed = startChange('First2026');
  await waitFor(() => expect(step.current).toBeDefined());
  await act(async () => step.current?.answer({ password: 'Another2027', referralCode: '' }));
  expect(changed.onChanged).toHaveBeenCalledOnce();
  expect([step.current, storedPassword]).toEqual([undefined, 'Another2027']);
});

// After a lost message, the app checks whether the server still accepts the old password.
test.each([
  ['request', 'onRejected', 'Before2026'],
  ['answer', 'onChanged', 'After2027'],
] as const)(
  'after a lost %s, calls %s, as the password is then "%s"',
  async (lostPart, expectedCallback, password) => {
    vi.spyOn(AccountManager.shared.hmAccount, 'changePassword').mockImplementation(simulateSession);
    const { result: step } = renderHook(useNewPasswordStep);
    // Set before the start, as the step only appears once the current password is accepted.
    storedPassword = 'Before2026';
    lostMessage = lostPart;
    const callbacks = startChange('Before2026');
    await waitFor(() => expect(step.current).toBeDefined());
    await act(async () => step.current?.answer({ password: 'After2027', referralCode: '' }));
    // The callback follows a second session that tries 'Before2026' again. After a lost request it
    // is still accepted, so the change has failed. After a lost answer the server has 'After2027'
    // and rejects the old one, which proves the change.
    await waitFor(() => expect(callbacks[expectedCallback]).toHaveBeenCalledOnce());
    expect(storedPassword).toBe(password);
  },
);

test('rejects the current password as the new one', async () => {
  vi.spyOn(AccountManager.shared.hmAccount, 'changePassword').mockImplementation(simulateSession);
  // The tests above leave 'After2027' and a lost answer behind.
  [storedPassword, lostMessage] = ['Before2026', undefined];
  const user = await openPageForTests({ main: () => 'Home', SetPasswordPage }, 'main');
  // Opens `SetPasswordPage` when the server asks for the new password.
  const { onChanged } = startChange('Before2026');
  const field = await screen.findByLabelText('New password', { selector: 'input' });
  // The page compares the input with `step.current` before it answers, so the session keeps
  // waiting and the next input can still complete it.
  await user.type(field, 'Before2026{Enter}');
  expect(await screen.findByRole('alert')).toHaveProperty('textContent', expect.stringContaining('current'));
  // Added to the rejected password, which is still in the field.
  await user.type(field, 'b{Enter}');
  // 'Before2026b' has 11 characters, both cases and a digit, so it meets the rules and differs
  // from the current password.
  await waitFor(() => expect(onChanged).toHaveBeenCalledOnce());
  expect(storedPassword).toBe('Before2026b');
});
