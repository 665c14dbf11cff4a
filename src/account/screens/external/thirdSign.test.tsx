/*
 * Drives the sign-in and sign-up buttons for Google and Apple through the real linking pages,
 * against a sandbox of the account servers. What a provider returns is replaced in each test:
 * `requestProviderCredential` yields a credential from the sandbox's Google page, a chosen
 * failure, or nothing. From there the app's own code runs, and the tests read the outcome from the
 * screen, the current route and the stored account. As that account is shared state, each test
 * starts by signing out.
 */
import { CommonActions } from '@react-navigation/native';
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { waitForSentCode } from '@/account/client/sentCodeForTests';
import { changeReferralCode } from '@/account/referral/pendingReferralCode';
import * as guide from '@/account/screens/guides/showKYCLevelGuide';
import { accountDependency } from '@/account/signedIn/accountDependency';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountInfo } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import * as collector from '@/network/report/collector';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import AssociatedThirdPage from './linking/AssociatedThirdPage';
import AssociatedVerifyPage from './linking/AssociatedVerifyPage';
import * as proofs from './requestProviderCredential';
import { ThirdSignButtonComponent } from './ThirdSignButtonComponent';

const Home = () => 'Home';
const SignIn = () => <ThirdSignButtonComponent type="google" isSignUp={false} />;
const SignUp = () => <ThirdSignButtonComponent type="google" isSignUp />;
const AppleSignUp = () => <ThirdSignButtonComponent type="apple" isSignUp />;
/**
 * The keys are route names. The app itself navigates to the linking pages and to `main`, so these
 * names must match the ones it uses. `AppleSignUp` exists only for the test that opens it.
 */
const pages = {
  main: Home,
  PreSignInPage: SignIn,
  PreSignUpPage: SignUp,
  AppleSignUp,
  AssociatedThirdPage,
  AssociatedVerifyPage,
};

const open = (name: keyof typeof pages, params?: object) => openPageForTests(pages, name, params);
const topPage = () => navigationContainerRef.getCurrentRoute()?.name;

const sandbox = accountServersForTests(accountDependency);
// Loads the stored account before signing out, so that no user of an earlier test remains. Reports
// and the identity verification guide are silenced, as the guide would otherwise follow a
// successful sign-in.
beforeEach(async () => {
  await AccountManager.shared.initAccountInfo();
  await firstValueFrom(AccountManager.shared.signOut());
  vi.spyOn(collector, 'collect').mockReturnValue();
  vi.spyOn(guide, 'showKYCLevelGuide').mockReturnValue();
});

/**
 * Signs in at the sandbox's Google page, and returns the credential. The demo account exists, but isn't linked to Google yet, so
 * the app asks for its password.
 */
const getGoogleCredential = async (account: string) => {
  // Sent twice, for the consent and for the token: OAuth requires both values to be equal. The
  // spelling is that of the parameter, so the shorthand properties below work.
  const redirect_uri = `${sandbox.origin}/shortLinkHost/sl/download?page=google`;
  const consent = new URLSearchParams({ redirect_uri, account, choice: 'continue', state: 's' });
  const google = `${sandbox.origin}/googleHost`;
  const { url } = await fetch(`${google}/o/oauth2/v2/answer?${consent.toString()}`);
  const code = new URL(url).searchParams.get('code') ?? '';
  const body = new URLSearchParams({ code, grant_type: 'authorization_code', redirect_uri });
  // `fetch` sends `URLSearchParams` as a form, which is the format that OAuth defines for token
  // requests.
  const reply: unknown = await (await fetch(`${google}/token`, { method: 'POST', body })).json();
  return isRecord(reply) ? reply : {};
};

/**
 * Matches only the start of the name, so a short name also finds longer ones: "Continue" would
 * match "Continue with Google" too, and `findByRole` fails if several buttons match. The name
 * becomes part of a pattern, so special characters would need escaping.
 */
const pressButton = async (user: ReturnType<typeof userEvent.setup>, name: string) =>
  user.click(await screen.findByRole('button', { name: new RegExp(`^${name}`) }));

test('returns to the linking form with its password if no code can be sent', async () => {
  vi.spyOn(proofs, 'requestProviderCredential').mockImplementation(() =>
    getGoogleCredential('demo@velkor.test'),
  );
  // Fails as soon as the app subscribes, after the password has been entered, so the flow stops
  // between the password and the code.
  const send = vi
    .spyOn(AccountService, 'sendVerifyCode')
    .mockReturnValue(throwError(() => ({ code: -100000, message: 'session not existed' })));
  const user = await open('PreSignInPage');
  await pressButton(user, 'Continue with Google');
  const password = await screen.findByLabelText<HTMLInputElement>('Password', { selector: 'input' });
  await user.type(password, 'Velkor2026');
  await pressButton(user, 'Link and sign in');
  await pressButton(user, 'Got it');
  // The linking form must be on top again, with the typed password still in its field, so that the
  // user can retry without entering it again.
  await waitFor(() => expect(topPage()).toBe('AssociatedThirdPage'));
  expect(password.value).toBe('Velkor2026');
  // The next test needs the real method, as it waits for a code that the sandbox has sent.
  send.mockRestore();
});

test('links an external account with password and code, which can then sign in directly', async () => {
  const account = 'demo@velkor.test';
  // A function instead of a fixed value, as this test presses the Google button twice. Each press
  // then gets a credential from a new authorization code.
  vi.spyOn(proofs, 'requestProviderCredential').mockImplementation(() => getGoogleCredential(account));
  const signSuccessCallback = vi.fn();
  const user = await open('PreSignInPage', { signSuccessCallback: signSuccessCallback });
  await pressButton(user, 'Continue with Google');
  expect(await screen.findByText('de****@velkor.test')).toBeTruthy();

  // Pressed with an empty field first, which must lead to a request for the password.
  await pressButton(user, 'Link and sign in');
  expect((await screen.findByRole('alert')).textContent).toBe('Enter your password');
  const password = screen.getByLabelText('Password', { selector: 'input' });
  await user.type(password, 'wrong');
  await pressButton(user, 'Link and sign in');
  // Waits for the text and not just for an alert, as the one about the empty field may still be
  // shown. The first wrong password leaves 4 attempts.
  await waitFor(() =>
    expect(screen.getByRole('alert').textContent).toMatch(/password is wrong\. 4 attempts/),
  );
  // `type` appends to the present text: without clearing, the field would contain
  // "wrongVelkor2026".
  await user.clear(password);
  await user.type(password, 'Velkor2026');
  await pressButton(user, 'Link and sign in');

  const field = await screen.findByRole('textbox', { name: 'E-mail code' });
  const code = await waitForSentCode(sandbox.origin, account);
  // Picks a code that is certainly wrong: "000000", or "111111" in the rare case that the sandbox
  // has sent "000000".
  await user.type(field, code === '000000' ? '111111' : '000000');
  await pressButton(user, 'Confirm');
  expect((await screen.findByRole('alert')).textContent).toMatch(/The code is wrong/);
  // Looks up the field again and types without clearing it. This relies on the wrong code having
  // been removed, as the digits would otherwise be appended to it.
  await user.type(screen.getByRole('textbox', { name: 'E-mail code' }), code);
  await pressButton(user, 'Confirm');

  await waitFor(() => expect(signSuccessCallback).toHaveBeenCalledOnce());
  expect(topPage()).toBe('main');
  // `isSavedPrevious`: a user has signed in on this device. An external account comes without a phone number, so no country is
  // stored.
  expect(accountInfo.read()).toMatchObject({ userId: '10000001', isSavedPrevious: true, phoneAreaCode: '' });
  expect(accountInfo.read().countryInfo).toBeUndefined();
  expect(StorageUtils.getString('KEY_LAST_LOGIN_WAY')).toBe('google');

  // From now on, Google alone is enough.
  await firstValueFrom(AccountManager.shared.signOut());
  // Dispatched directly and not by a user event, so `act` is needed for React to render the new
  // page before the test goes on.
  await act(async () => navigationContainerRef.dispatch(CommonActions.navigate('PreSignInPage')));
  await pressButton(user, 'Continue with Google');
  await waitFor(() => expect(accountInfo.read().userId).toBe('10000001'));
});

// Each row has the page, its button, the failure and the expected text. Code -101304 occurs twice,
// as its text depends on `isSignUp`. The codes -101316 and -101319 to -101321 have texts of their
// own in `showThirdAccountError`, whereas -32003, -109907 and the plain string are passed on to
// `showSignInError`. `as const` keeps the page names as literals, which `open` requires.
test.each([
  ['PreSignUpPage', 'Sign up with Google', { code: -101304 }, /sign in instead/],
  ['PreSignInPage', 'Continue with Google', { code: -101304 }, /have an account already/],
  ['PreSignInPage', 'Continue with Google', { code: -101316 }, /a short while ago/],
  ['PreSignInPage', 'Continue with Google', { code: -101319 }, /only be reached by phone/],
  ['PreSignInPage', 'Continue with Google', { code: -101321 }, /LINE account has no e-mail/],
  ['PreSignInPage', 'Continue with Google', { code: -32003 }, /being moved/],
  [
    'PreSignInPage',
    'Continue with Google',
    // `incr_ex`: seconds until the account is unlocked.
    { code: -109907, data: { incr_ex: 60 } },
    /Locked for your safety/,
  ],
  ['PreSignInPage', 'Continue with Google', 'This sign-in was refused', /was refused/],
] as const)(
  '%s shows an error if "%s" fails with %o, and can be retried',
  async (page, button, failure, text) => {
    vi.spyOn(proofs, 'requestProviderCredential').mockRejectedValue(failure);
    const user = await open(page);
    await pressButton(user, button);
    expect(await screen.findByText(text)).toBeTruthy();
    // `hidden`: some errors open a sheet, which hides the page from screen readers.
    const signInButton = screen.getByRole('button', { name: new RegExp(`^${button}`), hidden: true });
    // The button must stop being busy after the failure, or the user couldn't retry. A missing
    // attribute counts as not busy.
    await waitFor(() => expect(signInButton.getAttribute('aria-busy')).not.toBe('true'));
  },
);

test('explains before signing up with Apple which email address to share', async () => {
  // Resolves to undefined, as if the user had closed the provider's page. The test is only about
  // when the request is made.
  const requestProof = vi.spyOn(proofs, 'requestProviderCredential').mockResolvedValue(undefined);
  const user = await open('AppleSignUp');
  await pressButton(user, 'Sign up with Apple');
  expect(await screen.findByText(/To get our security notices, choose/)).toBeTruthy();
  // The explanation has to come before Apple's own dialog, where the address is chosen. Only
  // "Continue" may start the request.
  expect(requestProof).not.toHaveBeenCalled();
  await pressButton(user, 'Continue');
  await waitFor(() => expect(requestProof).toHaveBeenCalledExactlyOnceWith('apple'));
});

// The referral code is set before signing up, so the new account must carry it as
// `recommender_code`. Afterwards the linking page is opened without parameters, so it has no
// external account to link and says that the process has ended.
test('creates an account for new users with the inviter of a link, and shows linking as expired without an external account', async () => {
  // The demo user's code.
  changeReferralCode('V10000001');
  vi.spyOn(proofs, 'requestProviderCredential').mockImplementation(() =>
    getGoogleCredential('new@velkor.test'),
  );
  const user = await open('PreSignUpPage');
  await pressButton(user, 'Sign up with Google');
  await waitFor(() => expect(accountInfo.read().accounts?.[0]?.account).toBe('new@velkor.test'));
  await waitFor(() => expect(accountInfo.read().recommender_code).toBe('V10000001'));
  await act(async () => navigationContainerRef.dispatch(CommonActions.navigate('AssociatedThirdPage')));
  expect(screen.getByText(/has ended/)).toBeTruthy();
});
