/*
 * Drives the sign-in, sign-up and password pages as a user would, against sandboxed account
 * servers. A typical test opens a page by its route name, types into the fields, fetches the code
 * that the sandbox has sent, and then checks the navigation stack, the stored account and the
 * collected reports. Account state, storage, navigation and the sandbox are shared by all tests,
 * so the hooks before and after each test reset what the next one relies on. Faults have to be
 * added just before the request they are meant for, because several steps of a form call the same
 * path.
 */
import { createRequire } from 'node:module';
import { CommonActions } from '@react-navigation/native';
import { act, cleanup, renderHook, screen, waitFor, within } from '@testing-library/react';
import { TextInput } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { waitForSentCode } from '@/account/client/sentCodeForTests';
import { changeReferralCode } from '@/account/referral/pendingReferralCode';
import * as kycGuide from '@/account/screens/guides/showKYCLevelGuide';
import ResetPasswordPage from '@/account/screens/password/ResetPasswordPage';
import SetPasswordPage from '@/account/screens/password/SetPasswordPage';
import { saveSentCode } from '@/account/screens/verify/fields/sentCodes';
import TwoStepVerifyPage from '@/account/screens/verify/TwoStepVerifyPage';
import { accountDependency } from '@/account/signedIn/accountDependency';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountAction, accountInfo } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { isSignInTemporary } from '@/account/state/signInType';
import { leaveSignPages } from '@/account/state/signPages';
import { openPageForTests } from '@/account/views/openPageForTests';
import { SignInUpView } from '@/account/views/SignInUpView';
import { updateIpAvailableDataActionType } from '@/base/ip/ipLocation';
import { navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { themeSlice } from '@/base/theme/themeSlice';
import { appSheet } from '@/component/sheet/appSheet';
import { useDateFormatter } from '@/network/date/DateFormatter';
import * as collector from '@/network/report/collector';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { demoSignIn, friendSignIn } from '../../../../sandbox/account/accounts';
import PreSignInPage from './PreSignInPage';
import { showSignInError } from './signInFailure';
import SignPageWrapper from './SignPageWrapper';
import PreSignUpPage from './up/PreSignUpPage';
import SignUpPage from './up/SignUpPage';

// The browser bundle finds no random source in Node.
vi.mock('node-forge', () => ({ default: createRequire(import.meta.url)('node-forge') }));

/**
 * The mock returns nothing and replaces the real collector, so tests send no reports. A function
 * is used here so that its return type can describe `reports`.
 */
const spyOnReports = () => vi.spyOn(collector, 'collect').mockReturnValue();
/**
 * Assigned before each test, so it must not be read while the module loads.
 */
let reports: ReturnType<typeof spyOnReports>;
/**
 * Returns the data of the reports with this name, in the order they were made. Entries whose data
 * isn't a record are dropped.
 */
const eventsOf = (name: string) =>
  reports.mock.calls.flatMap(([entry]) => (entry.name === name && isRecord(entry.data) ? [entry.data] : []));

/**
 * Lies at the bottom of the stack, which is why the expected routes begin with `main`.
 */
const Home = () => 'Home';
/**
 * A page with input of its own, to check that signing in from it loses nothing.
 */
const Order = () => (
  <>
    <TextInput aria-label="Amount" />
    <SignInUpView text="Sign in to trade" />
  </>
);
/**
 * The keys have to be the route names that the app navigates to, since the tests compare these
 * names. The component behind a name can differ: `SignInV1` shows `SignPageWrapper`.
 */
const pages = {
  main: Home,
  CoinMarket: Order,
  PreSignInPage,
  PreSignUpPage,
  SignInV1: SignPageWrapper,
  SignUp: SignUpPage,
  TwoStepVerify: TwoStepVerifyPage,
  SetPasswordPage,
  ResetPasswordPage,
  // A placeholder is enough, because `showSignInError` decides by the name of the current route.
  PasskeyAuthPage: () => 'Passkey',
  // Sign-ups end here. The tests check only that the route was reached.
  KYC_LEVEL_ONE_APPLY: () => 'Identity',
};

/**
 * Limits `name` to the routes above, so a misspelt page fails at compile time.
 */
const open = (name: keyof typeof pages, params?: object) => openPageForTests(pages, name, params);
/**
 * Names from the bottom of the stack to the top. Comparing the whole list also shows whether a
 * page was closed or merely covered by another.
 */
const routes = () => navigationContainerRef.getRootState()?.routes.map(({ name }) => name);
/**
 * Waits until the field appears, so it also serves to wait for the next step of a form.
 */
const field = (name: string) => screen.findByRole('textbox', { name });
/**
 * Password inputs have no `textbox` role, so they are found by their label. The selector skips
 * other elements with the same label.
 */
const password = (label: string) => screen.findByLabelText(label, { selector: 'input' });

/**
 * One sandbox serves the whole file, so faults, simulated responses and shifts of its clock reach
 * beyond the line that sets them.
 */
const sandbox = accountServersForTests(accountDependency);
// Runs before any page is opened, because pages read the account and make reports as soon as they
// appear.
beforeEach(async () => {
  await AccountManager.shared.initAccountInfo();
  // Without a `userId`, the test starts as a guest, even if the previous one ended signed in.
  dispatch(AccountAction.init, {});
  // Otherwise a value left by an earlier test could satisfy the check for the way of signing in.
  StorageUtils.remove('KEY_LAST_LOGIN_WAY');
  reports = spyOnReports();
});
// Undoes what a test has changed at the servers, also when it failed halfway, and then unmounts
// the page.
afterEach(async () => {
  // Faults without `times` stay active until they are cleared.
  sandbox.faults.clear();
  await sandbox.simulate('responses', { kind: 'unchanged' });
  cleanup();
});

/**
 * Expects the account as the servers know it: a number typed as 07700 900123 in the United Kingdom
 * is looked up as +447700900123.
 */
const receivedCode = (account: string) => waitForSentCode(sandbox.origin, account);

test('signed-in users are redirected from the sign-in pages', async () => {
  // Has to precede `open`, so that the page finds a signed-in user when it appears.
  dispatch(AccountAction.init, { userId: '1' });
  await open('PreSignInPage');
  // The exact list shows that the sign-in page has left the stack and isn't just hidden.
  await waitFor(() => expect(routes()).toEqual(['main']));
});

test('asks once whether to use an e-mail address or a phone number', async () => {
  const user = await open('PreSignInPage');
  await user.click(await screen.findByRole('button', { name: 'Continue with phone number' }));
  await field('Phone number');
  // The form is already there, since its field was awaited, so a missing tab list means that it
  // doesn't offer the choice again.
  expect(screen.queryByRole('tablist')).toBeNull();
});

test('a new user with a phone number is signed in, linked to the inviter and asked for identity verification', async () => {
  // The spy has no replacement, so the real method still runs while its arguments are recorded.
  const bindInviter = vi.spyOn(AccountManager, 'velkorInviteObservable');
  // Set before the sign-up starts. The code is expected both in the call that links the inviter
  // and in the sign-up report.
  changeReferralCode('ANN');
  // The country supplies the area code: with GB, the leading 0 of the typed number gives way to
  // +44.
  const user = await open('SignUp', { accountCode: 'PHONE_NUMBER', countryInfo: { code: 'GB' } });
  // `{Enter}` submits the form, as the keyboard would.
  await user.type(await field('Phone number'), '07700 900123{Enter}');
  await user.type(await field('SMS code'), `${await receivedCode('+447700900123')}{Enter}`);
  const newPasswordField = await password('New password');
  await user.type(newPasswordField, 'abc{Enter}');
  // Read without waiting, because the rules are checked before anything is sent. The rejected text
  // stays in the field, and the next typing is appended to it.
  expect(screen.getByRole('alert').textContent).toBe('The password does not meet all rules yet.');
  // The field now contains "abcDEF123".
  await user.type(newPasswordField, 'DEF123{Enter}');
  // The form, code and password pages are gone, so going back from the identity page can't lead
  // into a finished sign-up.
  await waitFor(() => expect(routes()).toEqual(['main', 'KYC_LEVEL_ONE_APPLY']));

  // The area code and the country may be kept. The number itself may not, as checked below.
  expect(accountInfo.read()).toMatchObject({ phoneAreaCode: '+44', countryInfo: { code: 'GB' } });
  expect(accountInfo.read().userId).toBeTruthy();
  expect(StorageUtils.getString('KEY_LAST_LOGIN_WAY')).toBe('phone');
  // Stored values must not contain the phone number.
  const stored = keyValueStore.keys().map((key) => keyValueStore.get(key));
  // The number is searched without its prefix, so this finds it in both +447700900123 and
  // 07700900123.
  expect(stored.join(' ')).not.toContain('7700900123');
  expect(bindInviter).toHaveBeenCalledWith('ANN');
  // `toEqual` on the whole list also fails if the sign-up is reported twice.
  expect(eventsOf('user_signup')).toEqual([
    { accountType: 'phone_number', sign_up_device: 'app', sign_at_referral_code: 'ANN' },
  ]);
  const funnel = eventsOf('velkor_register_data_report');
  // Checks order and number of the steps. `password_next` occurs once although Enter was pressed
  // twice, so the rejected "abc" isn't reported as a step.
  expect(funnel.map(({ step }) => step)).toEqual([
    'register_page',
    'register_next',
    'code_page',
    'password_page',
    'password_next',
    'success',
  ]);
  // All steps are reported with the id of the same visit.
  expect(new Set(funnel.map(({ sid }) => sid)).size).toBe(1);
  // Searches the raw calls instead of `eventsOf`, so it covers reports of every name and shape.
  expect(JSON.stringify(reports.mock.calls)).not.toContain('abcDEF123');
});

test('reports that a new user has received the code by voice call', async () => {
  const user = await open('SignUp', { accountCode: 'PHONE_NUMBER', countryInfo: { code: 'GB' } });
  await user.type(await field('Phone number'), '07700 900456{Enter}');
  // This first code is awaited but never typed, so the sign-up is completed with the one requested
  // as a voice call.
  await receivedCode('+447700900456');
  // "Resend" is enabled after a minute. The sandbox accepts a request for a voice call immediately.
  vi.useFakeTimers({ now: Date.now() + 61_000, toFake: ['Date'] });
  await user.click(await screen.findByRole('button', { name: 'Resend' }));
  // Only `Date` was faked, so timers kept running and the queries could wait. The real time
  // returns before the next code is requested.
  vi.useRealTimers();
  await user.click(await screen.findByRole('radio', { name: 'Voice call' }));
  await user.click(screen.getByRole('button', { name: 'Send code' }));
  await user.type(await field('SMS code'), `${await receivedCode('+447700900456')}{Enter}`);
  await user.type(await password('New password'), 'abcDEF123{Enter}');
  await waitFor(() =>
    // "1": the code was accepted.
    expect(eventsOf('velkor_phone_verify_result')).toMatchObject([{ value2: 'voice', value3: '1' }]),
  );
});

test('signing up with an existing address leads to the sign-in form with its input', async () => {
  // `from` has no effect on the form. It is given here to check below that it survives the change
  // of page.
  const user = await open('SignUp', { from: 'Deposit' });
  await user.type(await field('E-mail address'), `${demoSignIn.account}{Enter}`);
  // `hidden`: the dialog's opening animation doesn't run in tests, so it stays hidden for queries.
  const alert = within(await screen.findByRole('dialog', { hidden: true }));
  await user.click(alert.getByRole('button', { name: 'Sign in', hidden: true }));
  await waitFor(() => expect(routes()).toEqual(['main', 'SignInV1']));
  // `accountCode` wasn't passed to the sign-up page. It comes from the form, where an e-mail
  // address was entered.
  expect(navigationContainerRef.getCurrentRoute()?.params).toMatchObject({
    from: 'Deposit',
    account: demoSignIn.account,
    accountCode: 'EMAIL',
  });
  expect(await field('E-mail address')).toHaveProperty('value', demoSignIn.account);
  // The attempt is reported although it ended at the sign-in form.
  expect(eventsOf('sign_up_next_step_click2')).toMatchObject([{ value: 'email', exception: 'other' }]);
});

test.each([
  [-3300, 'email_restriction', /E-mail addresses of this provider are not accepted/],
  [-109916, 'ip_restriction', /Not available in your region/],
  [-109906, 'other', /Please confirm that you are a person/],
])(
  'after error %i, the sign-up form explains the reason and keeps its input',
  async (code, exception, text) => {
    // Has no `times`, so it stays until the hook after the test clears it. The path is already
    // called when the address is submitted, before any code is sent.
    sandbox.faults.add({ path: '/accountServiceHost/account/register_v2', kind: 'errorCode', code });
    const user = await open('SignUp');
    const input = await field('E-mail address');
    await user.type(input, 'ann@example.com{Enter}');
    expect(await screen.findByText(text)).toBeTruthy();
    expect(input).toHaveProperty('value', 'ann@example.com');
    expect(eventsOf('sign_up_next_step_click2')).toMatchObject([{ exception }]);
    // Sheets are managed by a shared object outside the opened page, so one left open could
    // disturb the next case.
    appSheet.dismissAll();
  },
);

test("a temporary server error keeps a new user's code and password", async () => {
  const account = 'kim@example.com';
  // Passed through all steps of the sign-up, to be called when it succeeds.
  const signSuccessCallback = vi.fn();
  const user = await open('SignUp', { signSuccessCallback });
  await user.type(await field('E-mail address'), `${account}{Enter}`);
  await user.type(await field('E-mail code'), `${await receivedCode(account)}{Enter}`);
  const newPasswordField = await password('New password');
  // Added only now, because submitting the address calls the same path and would fail too early.
  sandbox.faults.add({ path: '/accountServiceHost/account/register_v2', kind: 'serverError' });
  await user.type(newPasswordField, 'Another2027{Enter}');
  expect((await screen.findByRole('alert')).textContent).toMatch(/didn't get an answer/);
  // The password must remain, so that the user can simply try again.
  expect(newPasswordField).toHaveProperty('value', 'Another2027');

  sandbox.faults.clear();
  // Nothing is typed before this second attempt, so it succeeds only if both the code and the
  // password were kept.
  await user.click(screen.getByRole('button', { name: 'Create account' }));
  await waitFor(() => expect(routes()).toEqual(['main', 'KYC_LEVEL_ONE_APPLY']));
  // Once in total: the failed attempt must not have continued the user's action.
  expect(signSuccessCallback).toHaveBeenCalledOnce();
});

test('signs a new user in if the account was created but the response was lost', async () => {
  const account = 'lou@example.com';
  const user = await open('SignUp');
  await user.type(await field('E-mail address'), `${account}{Enter}`);
  await user.type(await field('E-mail code'), `${await receivedCode(account)}{Enter}`);
  const newPasswordField = await password('New password');
  // Unlike `serverError`, this fault lets the server do its work and drops only the answer. With
  // `times: 1`, the next request is answered normally.
  sandbox.faults.add({ path: '/accountServiceHost/account/register_v2', kind: 'lostResponse', times: 1 });
  await user.type(newPasswordField, 'Another2027{Enter}');
  expect((await screen.findByRole('alert')).textContent).toMatch(/didn't get an answer/);
  // The sandbox sends another code to the same address only after a minute.
  sandbox.clock.shift(61_000);
  await user.click(screen.getByRole('button', { name: 'Create account' }));
  // The account exists by now, so the second attempt can't create it. It signs the user in
  // instead, which takes a new code.
  await user.type(await field('E-mail code'), `${await receivedCode(account)}{Enter}`);
  // The user still counts as new and is led to identity verification, as after an undisturbed
  // sign-up.
  await waitFor(() => expect(routes()).toEqual(['main', 'KYC_LEVEL_ONE_APPLY']));
  expect(accountInfo.read().userId).toBeTruthy();
  // As after any sign-up, the user stays signed in.
  expect(AccountManager.shared.hmAccount.tokenStorate.isForSession).toBe(false);
});

// Without a step, no code has been sent yet.
test.each([
  [undefined, 'SignUp'],
  ['register', 'SignUp'],
  ['login', 'SignInV1'],
  ['forget_password', 'ResetPasswordPage'],
] as const)('after a reload during the step %s, the back button leads guests to %s', async (action, form) => {
  // Codes saved by earlier tests would otherwise decide where the back button leads, above all in
  // the case without a step.
  StorageUtils.remove('KEY_SENT_CODES');
  // Leaves in storage what a reload would find. The page is then opened without parameters and has
  // only this to go by.
  if (action) saveSentCode('ann', {}, action);
  const user = await open('TwoStepVerify');
  // The first one is in the page's header.
  const [back] = await screen.findAllByRole('button', { name: 'Back' });
  // `findAllByRole` rejects when nothing matches, so the first element exists.
  await user.click(back!);
  // The form takes the place of the code page instead of being put on top of it.
  await waitFor(() => expect(routes()).toEqual(['main', form]));
});

test("shows a wrong password next to its field, then signs in and continues the user's action", async () => {
  // Keeps the guide from opening over the page, and lets the test count how often it was
  // requested.
  const showGuide = vi.spyOn(kycGuide, 'showKYCLevelGuide').mockReturnValue();
  // Called after the sign-in pages have closed.
  const signSuccessCallback = vi.fn(() => expect(routes()).toEqual(['main']));
  const user = await open('SignInV1', { signSuccessCallback });
  await user.type(await field('E-mail address'), `${demoSignIn.account}{Enter}`);
  const input = await password('Password');
  // The focus has moved by itself, so the user can type the password right after Enter.
  expect(document.activeElement).toBe(input);
  await user.type(input, 'wrong{Enter}');
  expect((await screen.findByRole('alert')).textContent).toMatch(/password is wrong. 4 attempts left/);
  // Typing appends to what is in the field, so the wrong password has to be removed first.
  await user.clear(input);
  await user.type(input, `${demoSignIn.password}{Enter}`);
  await user.type(await field('E-mail code'), `${await receivedCode(demoSignIn.account)}{Enter}`);
  await waitFor(() => expect(signSuccessCallback).toHaveBeenCalledOnce());
  // Someone who signs in gets this guide, while a new user is sent to the identity page.
  expect(showGuide).toHaveBeenCalledOnce();
  // `isSavedPrevious`: a user has signed in on this device, now or before.
  expect(accountInfo.read()).toMatchObject({ nickname: 'Demo', isSavedPrevious: true, phoneAreaCode: '' });
});

test('"Keep me signed in" can be switched off between two attempts', async () => {
  vi.spyOn(kycGuide, 'showKYCLevelGuide').mockReturnValue();
  const user = await open('SignInV1');
  await user.type(await field('E-mail address'), `${friendSignIn.account}{Enter}`);
  const input = await password('Password');
  // The form calls this path twice before a code is asked for: first with the address alone, then
  // with the password.
  const path = '/accountServiceHost/account/login_v3';
  // Only the second request, which has the password, is rejected.
  sandbox.faults.add({ path, kind: 'lateRequest', delay: 0, times: 1 });
  // The fault above has a delay of 0 and is there to use up the first request. This one therefore
  // meets the second.
  sandbox.faults.add({ path, kind: 'tooMany', times: 1 });
  await user.type(input, `${friendSignIn.password}{Enter}`);
  await screen.findByRole('alert');
  // The box starts out checked, so one click switches the option off.
  await user.click(screen.getByRole('checkbox', { name: 'Keep me signed in' }));
  // The password is still in the field, so Enter alone repeats the attempt, now with the changed
  // option.
  await user.type(input, '{Enter}');
  await user.type(await field('E-mail code'), `${await receivedCode(friendSignIn.account)}{Enter}`);
  await waitFor(() => expect(accountInfo.read().userId).toBeTruthy());
  // Shows that the choice is read at each attempt and not fixed by the first one.
  expect(isSignInTemporary()).toBe(true);
});

test('reports an account that is rejected after the correct password, and signs out', async () => {
  const user = await open('SignInV1');
  await user.type(await field('E-mail address'), `${friendSignIn.account}{Enter}`);
  await user.type(await password('Password'), `${friendSignIn.password}{Enter}`);
  // The password has been accepted at this point. The account itself is requested only after the
  // code, and that request now fails.
  sandbox.faults.add({ path: '/accountServiceHost/account/user_info', kind: 'errorCode', code: -20555 });
  await user.type(await field('E-mail code'), `${await receivedCode(friendSignIn.account)}{Enter}`);
  // Waits up to ten seconds instead of the library's default of one.
  const message = await screen.findByText(/20555/, {}, { timeout: 10_000 });
  expect(message).toBeTruthy();
  expect(accountInfo.read().userId).toBeUndefined();
  // Tokens were already received when the account was rejected. Their removal may finish after the
  // message appears, hence the wait.
  await waitFor(() => expect(AccountManager.shared.getRefreshToken()).toBeUndefined());
});

/** Responses with missing, unknown or additional values, or numbers as texts. The sandbox sends them during the whole sign-in. */
const duringSignIn = ['missingNumbers', 'nullNumbers', 'swappedTypes', 'unknownValues', 'moreFields'];
/** The cursor of a list's last page is "0", empty or null. */
const endings = ['lastCursor0', 'lastCursorBlank', 'lastCursorNull'];
/** These omit or change fields that the sign-in itself requires, so the sandbox sends them only after it. */
const afterSignIn = ['missing', 'nulls', 'empty', 'numericIds'];

// Each kind is a case of its own. The lists differ in when the changed responses may begin, which
// the test decides by `afterSignIn`.
test.each([...duringSignIn, ...endings, ...afterSignIn])(
  'signs in while the servers respond with %s',
  async (kind) => {
    vi.spyOn(kycGuide, 'showKYCLevelGuide').mockReturnValue();
    const { hmAccount } = AccountManager.shared;
    // A function, because the change is made either before the page opens or right after the
    // login.
    const change = () => sandbox.simulate('responses', { kind });
    // Bound before the spy is installed. Otherwise the replacement below would call itself instead
    // of the real login.
    const login = hmAccount.login.bind(hmAccount);
    // Passes the real result on, but changes the responses first, so that whatever the app
    // requests after its login already arrives in the changed form.
    const signIn = vi.spyOn(hmAccount, 'login').mockImplementation(async (...request) => {
      const result = await login(...request);
      await change();
      return result;
    });
    // Kinds that the sign-in can cope with apply from the first request on.
    if (!afterSignIn.includes(kind)) await change();
    const user = await open('SignInV1');
    await user.type(await field('E-mail address'), `${friendSignIn.account}{Enter}`);
    await user.type(await password('Password'), `${friendSignIn.password}{Enter}`);
    await user.type(await field('E-mail code'), `${await receivedCode(friendSignIn.account)}{Enter}`);
    // After the correct password, the account is requested until the server responds.
    await vi.waitFor(() => expect(signIn).toHaveResolved());
    // Empty responses contain no account, so the app would repeat its request forever.
    if (kind === 'empty') await sandbox.simulate('responses', { kind: 'unchanged' });
    // The nickname comes from the account's data, so it shows that they were read despite the
    // changed responses.
    await waitFor(() => expect(accountInfo.read().nickname).toBe('Friend'));
    await waitFor(() => expect(routes()).toEqual(['main']));
    // `hmAccount` belongs to a shared object. If the wrapper stayed, the next case would bind it
    // as the real login and wrap it again.
    signIn.mockRestore();
  },
);

test('returns to the original page with its input after signing in', async () => {
  vi.spyOn(kycGuide, 'showKYCLevelGuide').mockReturnValue();
  const user = await open('CoinMarket');
  // Typed before signing in, so that the last line can tell whether the page was kept.
  await user.type(await field('Amount'), '20');
  await user.click(screen.getByRole('button', { name: 'Sign in' }));
  // No account was used on this device, so the sign-up page opens first. It links to the sign-in page.
  await user.click(await screen.findByRole('link', { name: 'Sign in' }));
  await user.click(await screen.findByRole('button', { name: 'Continue with e-mail' }));
  await user.type(await field('E-mail address'), `${friendSignIn.account}{Enter}`);
  await user.type(await password('Password'), `${friendSignIn.password}{Enter}`);
  await user.type(await field('E-mail code'), `${await receivedCode(friendSignIn.account)}{Enter}`);
  // Only the sign-in pages are closed. The page below them stays, although it isn't the first of
  // the stack.
  await waitFor(() => expect(routes()).toEqual(['main', 'CoinMarket']));
  expect(accountInfo.read().nickname).toBe('Friend');
  // A page that had been opened anew would show an empty field.
  expect(await field('Amount')).toHaveProperty('value', '20');
});

test('continues a sign-in with a new code after lost responses', async () => {
  const path = '/accountServiceHost/account/login_v3';
  const { account } = friendSignIn;
  const user = await open('SignInV1');
  await user.type(await field('E-mail address'), `${account}{Enter}`);
  await user.type(await password('Password'), `${friendSignIn.password}{Enter}`);
  const code = await field('E-mail code');
  const usedCode = await receivedCode(account);
  // Added after the password was accepted, so it hits the request that carries the code.
  sandbox.faults.add({ path, kind: 'lostResponse', times: 1 });
  await user.type(code, `${usedCode}{Enter}`);
  expect((await screen.findByRole('alert')).textContent).toMatch(/didn't get an answer/);
  // The lost request has ended the session, so the app starts another one, with a new code.
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await screen.findByText(/Please confirm again/);
  await user.type(await field('E-mail code'), `${await receivedCode(account)}{Enter}`);
  await waitFor(() => expect(accountInfo.read().nickname).toBe('Friend'));
});

test('resets a forgotten password, then prefills the sign-in form', async () => {
  const user = await open('ResetPasswordPage');
  const input = await field('E-mail address');
  // Empties the field in case the form starts with a value, as `type` would append to it.
  await user.clear(input);
  await user.type(input, 'nobody@example.com{Enter}');
  // An unknown address is reported on the form, which stays open for another try.
  expect((await screen.findByRole('alert')).textContent).toMatch(/No account was found/);
  await user.clear(input);
  await user.type(input, `${demoSignIn.account}{Enter}`);
  await user.type(await field('E-mail code'), `${await receivedCode(demoSignIn.account)}{Enter}`);
  await user.type(await password('New password'), 'Another2027{Enter}');
  // A reset doesn't sign the user in. It ends at the sign-in form, with the new password still to
  // be entered.
  await waitFor(() => expect(routes()).toEqual(['main', 'SignInV1']));
  expect(await field('E-mail address')).toHaveProperty('value', demoSignIn.account);
});

// In the first case, the passkey page is replaced by the form. In the second, the locked account
// is recognised before the page is considered, so the route stays. In the third, `showErrorOnForm`
// returns false, so a toast appears and nothing is opened.
test.each([
  // -99900: no response has arrived. -109907: the account is locked, which a sheet explains on the same page.
  ['PasskeyAuthPage', -99900, 'SignInV1'],
  ['PasskeyAuthPage', -109907, 'PasskeyAuthPage'],
  ['SignUp', -99900, 'SignUp'],
] as const)('a sign-in that fails on %s with %i ends on %s', async (page, code, expected) => {
  await open(page);
  // The date texts come from a hook, which can only be called within a component.
  const { result } = renderHook(useDateFormatter);
  act(() =>
    showSignInError(
      { code, message: '' },
      { st: $st, theme: themeSlice.read(), dates: result.current, showErrorOnForm: () => false },
    ),
  );
  await waitFor(() => expect(routes()).toEqual(['main', expected]));
  // Closes the sheet about the locked account, which one of the cases opens.
  appSheet.dismissAll();
});

test('explains regional restrictions once per visit, and lets the user leave', async () => {
  // Stands for the answer of a location lookup. `void` drops the result of `dispatch`, so that
  // `act` treats the callback as synchronous.
  const locate = (country_code: string) =>
    act(() => void dispatch(updateIpAvailableDataActionType, { location: { country_code } }));
  const user = await open('PreSignInPage');
  // Japan isn't restricted; Singapore and the United Kingdom are.
  locate('JP');
  locate('SG');
  await screen.findByText(/You seem to be in Singapore, where Velkor/);
  // A second restricted country in the same visit. It must not bring up another notice.
  locate('GB');
  await user.click(await screen.findByRole('button', { name: 'Continue' }));
  // Moving between the two start pages counts as the same visit, so the notice must not return on
  // either.
  await user.click(screen.getByRole('link', { name: 'Create an account' }));
  await user.click(await screen.findByRole('link', { name: 'Sign in' }));
  // The start pages have replaced each other: after two links there is still just one of them on
  // the stack.
  await waitFor(() => expect(routes()).toEqual(['main', 'PreSignInPage']));
  // Longer than the delay of the notice.
  await new Promise((resolve) => setTimeout(resolve, 300));
  // Having waited, a missing notice means that none is coming, not that it is late.
  expect(screen.queryByText(/where Velkor/)).toBeNull();

  // On the next visit, the notice appears again.
  act(() => void leaveSignPages());
  // The location is still GB, so opening the page is enough to bring the notice back.
  await act(async () => navigationContainerRef.dispatch(CommonActions.navigate('PreSignUpPage')));
  await user.click(await screen.findByRole('button', { name: 'Close' }));
  // Unlike "Continue", "Close" also leaves the page that the notice covers.
  await waitFor(() => expect(routes()).toEqual(['main']));
});

test("a late sign-in doesn't close pages that the user has opened meanwhile", async () => {
  await open('PreSignInPage');
  act(() => void leaveSignPages());
  // Makes sure that the first call has closed the sign-in page, so that the second finds none.
  expect(routes()).toEqual(['main']);
  await act(async () => navigationContainerRef.dispatch(CommonActions.navigate('KYC_LEVEL_ONE_APPLY')));
  // The second call is that of the late sign-in.
  act(() => void leaveSignPages());
  // With no sign-in page on the stack, the late call must leave it as it is. Returning to the
  // first page regardless would close what the user has just opened.
  expect(routes()).toEqual(['main', 'KYC_LEVEL_ONE_APPLY']);
});
