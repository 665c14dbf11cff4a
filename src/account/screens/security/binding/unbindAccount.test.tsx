/*
 * Runs `unbindAccount` against a mocked `hmAccount.unbindAccount`, which plays the server. Each
 * mock calls the handler with what the server requires, and the session answers through the
 * `resolve` it is given. The tests cover a password request, a refused password and a captcha,
 * whose views need the two hosts to be rendered.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { AccountType } from '@/account/client/AccountType';
import type { SessionAnswer } from '@/account/protocol/SessionStep';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { ProgressHost } from '@/component/progress/ProgressHost';
import { toast } from '@/component/toast/toast';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { unbindAccount } from './unbindAccount';

// Vitest moves this above the imports, so `unbindAccount` gets the mock, too.
vi.mock('@/component/toast/toast', () => ({ toast: vi.fn<typeof toast>() }));

beforeAll(() => {
  vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', 'http://127.0.0.1');
  setDependenciesForTests('http://127.0.0.1', { calcEnvData: () => of('device data') });
});
afterAll(() => vi.unstubAllEnvs());
// `onEnd` and `toast` are shared by the tests, so calls from an earlier one would otherwise count
// in the next.
beforeEach(() => vi.clearAllMocks());

const onEnd = vi.fn<() => void>();
const commonOptions = { phone: '+819012345678', email: 'ann@example.com', onEnd };

// Each row pairs a type with the full address that must reach the request.
test.each<[AccountType, string]>([
  ['phone_number', commonOptions.phone],
  ['email', commonOptions.email],
])('sends the unmasked %s, and an empty password, as codes are used instead', async (bindType, account) => {
  const answers: SessionAnswer[] = [];
  const unbind = vi
    .spyOn(AccountManager.shared.hmAccount, 'unbindAccount')
    .mockImplementation(async (_request, handler) => {
      // The server asks for the password. The app answers through `resolve`.
      answers.push(
        await new Promise((resolve, reject) => handler({ require: ['verify_password'] }, resolve, reject)),
      );
      // Reached only after the session has answered, so `onSuccess` also proves that the password
      // step didn't block.
      return {};
    });
  const onSuccess = vi.fn<() => void>();
  unbindAccount({ bindType, ...commonOptions, onSuccess });
  await vi.waitFor(() => expect(onSuccess).toHaveBeenCalledOnce());
  expect(unbind.mock.lastCall?.[0]).toMatchObject({ account, account_type: bindType });
  expect(answers).toMatchObject([{ password: '' }]);
});

test('stops if the server insists on a password, instead of repeating the request', async () => {
  vi.spyOn(AccountManager.shared.hmAccount, 'unbindAccount').mockImplementation(
    (_request, handler) =>
      new Promise((resolve, reject) => {
        // A failure sent along with the requirement means that an earlier answer was refused. The
        // promise settles only through the session, so an empty password sent again would resolve
        // it and call `onSuccess`.
        const verify_failed = { code: -4201, message: 'wrong' };
        handler({ require: ['verify_password'], verify_failed }, resolve, reject);
      }),
  );
  const onSuccess = vi.fn<() => void>();
  unbindAccount({ bindType: 'email', ...commonOptions, onSuccess });
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('The password is wrong.'));
  expect(onSuccess).not.toHaveBeenCalled();
  expect(onEnd).toHaveBeenCalled();
});

test('shows the captcha without an overlay that would block it', async () => {
  render(
    <>
      <OverlayHost />
      <ProgressHost />
    </>,
  );
  // Takes the place of `resolve` and records the answer without settling the promise. The request
  // thus stays open after the captcha, which keeps the indicator visible for the last check.
  const passed = vi.fn<(answer: SessionAnswer) => void>();
  vi.spyOn(AccountManager.shared.hmAccount, 'unbindAccount').mockImplementation(
    (_request, handler) =>
      new Promise((_resolve, reject) => {
        handler(
          { require: ['captcha'], data: { captcha_data: '{"gt":"id","risk_type":"slide"}' } },
          passed,
          reject,
        );
      }),
  );
  const session = unbindAccount({ bindType: 'email', ...commonOptions, onSuccess: vi.fn<() => void>() });
  const pass = await screen.findByRole('button', { name: "I'm a person" });
  // `queryByRole` returns null if nothing matches, where `getByRole` would throw.
  expect(screen.queryByRole('progressbar')).toBeNull();
  await userEvent.click(pass);
  await vi.waitFor(() => expect(passed.mock.lastCall?.[0]).toHaveProperty('captcha_data'));
  // The indicator returns while the server checks the result.
  expect(screen.getAllByRole('progressbar')).not.toHaveLength(0);
  // The request is still pending, so the session is ended here.
  session.cancel();
});
