/*
 * Walks one account through the whole life of an authenticator, from binding with a mailed code
 * and a first code to the reset. Real pages run in a navigator against a sandbox server, which
 * also supplies the mails and the clock. It is a single test because each stage needs the state
 * left by the one before: the reset is only offered once the store says "BOUND".
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { signInAsDemo } from '@/account/client/answerAsUserForTests';
import TwoStepVerifyPage from '@/account/screens/verify/TwoStepVerifyPage';
import { accountDependency } from '@/account/signedIn/accountDependency';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountAction, accountInfo } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { goBack, navigate, navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { demoSignIn } from '../../../../sandbox/account/accounts';
import { authenticatorCode } from '../../../../sandbox/account/authenticator';
import GoogleAuthPage from './GoogleAuthPage';

const Stack = createNativeStackNavigator();
const { account, password } = demoSignIn;

const sandbox = accountServersForTests(accountDependency);
// Signing in the account client is not enough, as the pages read the account from the store. The
// dispatch fills that in.
beforeAll(async () => {
  await AccountManager.shared.initAccountInfo();
  await signInAsDemo(AccountManager.shared.hmAccount, sandbox.origin);
  dispatch(AccountAction.signIn, {
    userId: '1',
    accounts: [{ account, account_type: 'email', account_info_tag: 'master' }],
  });
});
// The store outlives the test, so the account is removed from it.
afterAll(() => void dispatch(AccountAction.signOut));

const readMailedCode = async () => {
  const response = await fetch(`${sandbox.origin}/sandbox/mails?to=${account}`);
  // Takes the first mail listed. With an empty mailbox the text "no mail" gets typed as the code,
  // and the test fails at the next step.
  const [mail]: { code: string }[] = await response.json();
  return mail?.code ?? 'no mail';
};
const field = (name: string) => screen.findByRole<HTMLInputElement>('textbox', { name });
const clickButton = async (name: string | RegExp) =>
  userEvent.click(await screen.findByRole('button', { name }));

test('binds an authenticator with its first code, and resets it with the password and a security question', async () => {
  const user = userEvent.setup();
  render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="main">{() => 'Home'}</Stack.Screen>
        <Stack.Screen name="GoogleAuth" component={GoogleAuthPage} />
        <Stack.Screen name="TwoStepVerify" component={TwoStepVerifyPage} />
      </Stack.Navigator>
    </NavigationContainer>,
  );
  // A separate root beside the navigator. Queries on `screen` search the whole document, so they
  // find dialogs and pages alike.
  render(<OverlayHost />);
  act(() => navigate('GoogleAuth'));
  await clickButton('Set up');
  // The countdown shows that a code was requested. Reading the mailbox earlier could miss the
  // mail.
  await screen.findByText(/^Resend in/);
  await user.type(await field('E-mail code'), `${await readMailedCode()}{Enter}`);

  // The key is recognized by its form, 32 characters of the Base32 alphabet, because it differs
  // with each binding.
  const secret = (await screen.findByText(/^[A-Z2-7]{32}$/)).textContent;
  // Users can leave the page for their authenticator app, and continue afterwards.
  act(() => goBack());
  await clickButton('Go on setting up');
  await user.type(await field('Authenticator code'), '000000{Enter}');
  expect((await screen.findByRole('alert')).textContent).toMatch(/wrong/);
  // The rejected code was cleared from the field.
  const firstCode = authenticatorCode(secret, sandbox.clock.now());
  // Delays one answer, which keeps the code pending long enough to try leaving. The code is
  // computed with the sandbox's clock so that both sides agree on the time step.
  sandbox.faults.add({ path: '/accountServiceHost/otp/bind_v2', kind: 'lateAnswer', times: 1 });
  await user.type(await field('Authenticator code'), `${firstCode}{Enter}`);
  // The code is being verified, so the key in the authenticator app may already be in use.
  act(() => goBack());
  // The first attempt to leave warned about losing the key. With a code pending, the text has to
  // say that binding may have succeeded.
  expect(await screen.findByText(/your authenticator may be on already/)).toBeTruthy();
  // The late answer still takes effect while the dialog is open.
  await waitFor(() => expect(accountInfo.read().otpState).toBe('BOUND'));

  act(() => navigate('GoogleAuth'));
  await clickButton(/^Reset it here/);
  expect((await field('E-mail address or phone number')).value).toBe(account);
  await user.type(screen.getByLabelText('Password'), `wrong{Enter}`);
  expect((await screen.findByRole('alert')).textContent).toMatch(/password is wrong/);
  // The field keeps a rejected password, so typing without clearing would append to "wrong".
  await user.clear(screen.getByLabelText('Password'));
  await user.type(screen.getByLabelText('Password'), `${password}{Enter}`);
  await screen.findByText(/^Resend in/);
  await user.type(await field('E-mail code'), `${await readMailedCode()}{Enter}`);
  // The security question asks for the account's nickname, which is "Demo". The field is named by its hint.
  const nickname = "Leave empty if you aren't sure";
  await user.type(await field(nickname), 'Somebody else');
  await clickButton('Send answers');
  expect((await screen.findByRole('alert')).textContent).toMatch(/don't fit/);
  // Unlike a rejected authenticator code, a wrong answer stays for correction. It has to be
  // cleared before the next attempt, or the field would read "Somebody elseDemo".
  expect((await field(nickname)).value).toBe('Somebody else');
  await user.clear(await field(nickname));
  await user.type(await field(nickname), 'Demo');
  await clickButton('Send answers');
  expect(await screen.findByText('Your authenticator is off')).toBeTruthy();
  // The store may change after the success text appears, hence the wait.
  await waitFor(() => expect(accountInfo.read().otpState).toBe('UNBOUND'));
});
