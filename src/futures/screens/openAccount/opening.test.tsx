/*
 * Exercises the way from the quiz to an open futures account, against a local sandbox whose faults
 * imitate failing requests. The first group runs `useQuizConfig` alone to see which questions it
 * picks. The others mostly open `CreateUnifiedPage` through `openQuiz` and act on it as a user
 * would, while spies supply the user info or the balances. Sign-in, spies and faults have to be in
 * place before the page opens or the request is sent that they are meant to affect.
 */
import { renderHook, screen, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { localeData } from '@/base/texts/localeData';
import { registerManualAccount } from '@/futures/account/openAccount';
import { Network } from '@/network/request/Network';
import * as accountDetail from '@/wallet/balances/accountDetail';
import { useAccountTab } from '@/wallet/balances/accountTab';
import { mergeData } from '@/wallet/balances/sections';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import CreateUnifiedPage from './CreateUnifiedPage';
import { useQuizConfig } from './useQuizConfig';

/**
 * Started once and shared by the tests in this file, so a fault added by one test has to be
 * cleared before the next.
 */
let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
afterAll(() => sandbox.close());
// `isEnableManualAccount`: the user has a futures account. If not, the page starts with the quiz.
beforeEach(() => signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: false }));
// Spies and faults would otherwise leak: the faked user info with "trader", for example, would let
// a later test skip the quiz.
afterEach(() => {
  vi.restoreAllMocks();
  sandbox.faults.clear();
});

/** A valid question. `correct` is the index of the right answer. */
const itemOf = (question: string) => ({ question, answers: ['yes', 'no'], correct: 0, explanation: 'why' });
/** First of the three built-in questions. */
const builtIn = /10x leverage/;

// Each row has a name, the observable that stands in for the download, and patterns for the
// expected questions. In the last row `correct` is 2 but there are only two answers, so
// `isQuizItem` fails and the whole file is dropped.
test.each([
  ['the questions of the language', of({ en: [itemOf('en')], ja: [itemOf('ja')] }), [/^ja$/]],
  [
    'the English questions if the language has none',
    of({ en: [itemOf('en')], 'zh-CN': [itemOf('zh')] }),
    [/^en$/],
  ],
  [
    'the built-in questions if the file has neither',
    of({ 'zh-CN': [itemOf('zh')], en: [] }),
    [builtIn, /liquidated/, /funding/],
  ],
  ['the built-in questions without a file', throwError(() => 'offline'), [builtIn, /liquidated/, /funding/]],
  [
    'the built-in questions if one in the file has no right answer',
    of({ en: [{ ...itemOf('en'), correct: 2 }] }),
    [builtIn, /liquidated/, /funding/],
  ],
])('the quiz asks %s', async (_, file, expected) => {
  // The argument is evaluated before `mockReturnValue` takes effect, so the inner `read()` still
  // returns the real data, of which only the locale is replaced.
  vi.spyOn(localeData, 'read').mockReturnValue({ ...localeData.read(), locale: 'ja' });
  // Has to precede `renderHook`, as the hook requests the file in its first effect and doesn't ask
  // again.
  vi.spyOn(Network, 'getCDN').mockReturnValue(file);
  const { result } = renderHook(useQuizConfig);
  await waitFor(() => expect(result.current.loading).toBe(false));
  // Compares the whole list, so a missing, additional or reordered question fails as well.
  expect(result.current.quizItems.map(({ question }) => question)).toEqual(
    expected.map((text) => expect.stringMatching(text)),
  );
});

/**
 * `params` are the route parameters of the page. `Home` is what a plain Back leads to, and
 * `AccountPageV2` prints the selected account tab, so that a test can tell the two destinations
 * apart by their text.
 */
const openQuiz = async (params?: object) => {
  const AccountPageV2 = () => `Shows ${useAccountTab()}`;
  const user = await openPageForTests(
    { Home: () => 'Home', AccountPageV2, CreateUnifiedPage },
    'CreateUnifiedPage',
    params,
  );
  // `findByRole` waits for the element, which matters because the questions and the footer of the
  // success page appear only after loading.
  const answer = async (name: RegExp) => user.click(await screen.findByRole('radio', { name }));
  const press = async (name: string) => user.click(await screen.findByRole('button', { name }));
  return { answer, press };
};

/**
 * User info without `account_type_opened`. Tests add that list to say which accounts exist.
 */
const user = { uid: 1, user_id: '10000001', accounts: [], nickname: 'Demo', create_time: 0 };

// Runs through the built-in questions, whose correct answers have the indexes 1, 0 and 2. Opening
// then fails twice in different ways, and the quiz stays on its last question in between, so the
// same button can be pressed again.
test('explains a wrong answer, recovers from a lost response, and Back leads to the new account', async () => {
  const { answer, press } = await openQuiz();
  await answer(/About 5%/);
  expect((await screen.findByRole('alert')).textContent).toMatch(/^Not quite\. Leverage multiplies/);
  expect(screen.getByRole('button', { name: 'Continue' })).toHaveProperty('disabled', true);
  await answer(/About half/);
  expect(screen.queryByRole('alert')).toBeNull();
  await press('Continue');
  // Screen readers announce the next question.
  expect(document.activeElement?.textContent).toMatch(/liquidated/);
  await answer(/at a loss/);
  await press('Continue');
  await answer(/payment between/);

  // `times: 1` limits the fault to the first attempt, so the second one meets only the lost
  // response added below.
  sandbox.faults.add({ path: '/futureApiHostV2/account/open', kind: 'errorCode', times: 1 });
  await press('Open futures account');
  await screen.findByText(/^The futures account could not be opened sandbox error -1$/);

  sandbox.faults.add({ path: '/futureApiHostV2/account/open', kind: 'lostResponse', times: 1 });
  // With the response lost, the user info is what tells that the account exists. The spy is
  // therefore set before the second press.
  vi.spyOn(AccountManager.shared.hmAccount, 'getUserInfo').mockResolvedValue({
    ...user,
    // "trader" is the futures account: it was opened, although the response was lost.
    account_type_opened: ['bot', 'trader'],
  });
  await press('Open futures account');
  await screen.findByText('Your futures account is open');
  // No order is pending, so `usePreventRemove` intercepts Back and opens the futures tab of the
  // account page instead of `Home`.
  await press('Back');
  await screen.findByText('Shows futures');
  expect(screen.queryByText('Your futures account is open')).toBeNull();
});

// Sign-in says that there is no account, so `CreateUnifiedPage` refreshes the user info when it
// mounts. The spy has to exist by then.
test('shows no quiz if the account was opened on another device', async () => {
  vi.spyOn(AccountManager.shared.hmAccount, 'getUserInfo').mockResolvedValue({
    ...user,
    account_type_opened: ['bot', 'trader'],
  });
  await openQuiz();
  expect(await screen.findByText('Your futures account is open')).toBeTruthy();
});

// Calls `registerManualAccount` directly. Only the list of accounts changes between the two calls,
// so it alone turns the rejection into an acceptance.
test('accepts a rejection if the account was opened on another device meanwhile', async () => {
  sandbox.faults.add({ path: '/futureApiHostV2/account/open', kind: 'errorCode' });
  const getUserInfo = vi.spyOn(AccountManager.shared.hmAccount, 'getUserInfo');
  const onOutcome = vi.fn();
  getUserInfo.mockResolvedValue({ ...user, account_type_opened: ['bot'] });
  expect(await registerManualAccount(onOutcome)).toMatchObject({ status: 'rejected' });
  getUserInfo.mockResolvedValue({ ...user, account_type_opened: ['bot', 'trader'] });
  expect(await registerManualAccount(onOutcome)).toMatchObject({ status: 'accepted' });
});

test('returns to the pending order after the account was opened for it', async () => {
  // Replaces the sign-in of `beforeEach`, so the page starts with the success view and no quiz has
  // to be answered.
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
  const { press } = await openQuiz({ hasPendingOrder: true });
  await screen.findByText('Your futures account is open');
  await press('Back');
  expect(await screen.findByText('Home')).toBeTruthy();
});

test('offers no transfer to the new account if the pending order is paid from the spot account', async () => {
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
  // A total of 1000 means that the spot account isn't empty, so no deposit is offered.
  // `isPaidFromSpot` then selects "Continue", which goes back to the order, rather than a
  // transfer.
  const detail = mergeData({ bot_account: { detail: [], total_in_usdt: '1000' } });
  const shown = { detail, refreshing: false, onRefresh: () => {} };
  vi.spyOn(accountDetail, 'useMainAccountDetail').mockReturnValue(shown);
  const { press } = await openQuiz({ hasPendingOrder: true, isPaidFromSpot: true });
  await press('Continue');
  expect(await screen.findByText('Home')).toBeTruthy();
});

// '0' becomes 0, and 0 <= 0 leads to the deposit. A missing total becomes NaN, for which the
// comparison is false, so the transfer is offered.
test.each([
  // The button is called "deposit" only if the main account (`bot_account`: spot, bots and earn products) is known to be empty.
  ['none', { total_in_usdt: '0' }, 'Deposit USDT'],
  ['an unknown amount', {}, 'Transfer money to futures'],
])('after opening the account with %s in the main account, offers the next step', async (_, totals, next) => {
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
  const detail = mergeData({ bot_account: { detail: [], ...totals } });
  const shown = { detail, refreshing: false, onRefresh: () => {} };
  vi.spyOn(accountDetail, 'useMainAccountDetail').mockReturnValue(shown);
  await openQuiz();
  expect(await screen.findByRole('button', { name: next })).toBeTruthy();
});
