/*
 * Checks against the sandbox servers that `sendVerifyCode` authorizes a request with the step
 * token if it gets one, and with the user's access token otherwise. The dependencies that were set
 * last decide whether a user is signed in, so the guest's calls come first.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, test } from 'vitest';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { demoSignIn } from '../../../sandbox/account/accounts';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { sendVerifyCode } from './sendVerifyCode';

const sandbox = accountServersForTests();

test('sends codes to signed-in users, and to guests with a step token', async () => {
  const ids = { email_code_id: expect.any(String) };
  // Without an access token, the user is a guest.
  setDependenciesForTests(sandbox.origin);
  await expect(firstValueFrom(sendVerifyCode('bind', ['email'], 'en'))).rejects.toMatchObject({
    message: 'UnAuthorized',
  });
  // The first step of a password reset returns the token for the next one.
  const step = await fetch(`${sandbox.origin}/accountServiceHost/account/forget_password_v2`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ account: demoSignIn.account }),
  });
  const { data } = await step.json();
  // The inner `data` is passed as `tokenData`, whose `token` replaces the access token that a
  // guest lacks.
  expect(await firstValueFrom(sendVerifyCode('reset', ['email'], 'en', data.data))).toEqual(ids);

  setDependenciesForTests(sandbox.origin, { getAccessToken: () => of(demoAccount.awsToken) });
  expect(await firstValueFrom(sendVerifyCode('bind', ['email'], 'en'))).toEqual(ids);
});
