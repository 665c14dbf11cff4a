/*
 * Runs the sheets for registering and collecting against a mocked `Network`, from opening them to
 * the text that the user finally reads. The mocks keep a small server state that posts change and
 * later reads return, so the tests also cover what the sheets load again after a change. Sheets
 * are opened through `showRegisterSheet` and `showClaimSheet` and appear in `SheetsForTests`,
 * which has to be rendered in each test. Tests without a sign-in run as a guest.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { type Observable, of, throwError } from 'rxjs';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { showClaimSheet, showRegisterSheet } from '@/rewards/views/bonusSheets';

/** Mocks a server with one task. `collect` handles the request for its bonus. */
const mockServer = (collect: (grant: () => void) => Observable<unknown>) => {
  // Empty before the registration, "un_collect" after it, "un_use" once the bonus is collected.
  let status = '';
  // Built anew for each response, as `status` changes between requests. Before the registration,
  // `status && '7'` leaves the ID empty, so the sheet has no bonus to collect yet.
  const currentState = () => ({
    task_registered: status !== '',
    bonus: {
      bonus_id: status && '7',
      bonus_amount: '5',
      bonus_copywriting: 'For a grid',
      status,
      // Bonuses that aren't granted yet have no expiry.
      ...(status && { expire_time: now() + day }),
    },
    task: { task_id: 'grid', start_time: now() - day, end_time: String(now() + day) },
    sendable: true,
  });
  // The address of bonus 7 returns the bare bonus; other reads get the whole state, including the
  // task and `sendable`.
  vi.spyOn(Network, 'get').mockImplementation(({ url }) => {
    const isBonusRequest = url.endsWith('/bonus/7/');
    return of(isBonusRequest ? currentState().bonus : currentState()) as never;
  });
  // Returns the spy, so tests can count the posts or replace the handler. A post that isn't a
  // collection counts as a registration.
  return vi.spyOn(Network, 'post').mockImplementation(({ url }) => {
    // The test decides through `grant` whether the bonus is granted, independently of what the
    // response says.
    if (url.endsWith('/collect/')) return collect(() => (status = 'un_use')) as never;
    status = 'un_collect';
    return of(currentState()) as never;
  });
};

// The sheets and the account live outside the rendered tree, so they would otherwise carry over
// into the next test.
afterEach(() => {
  discardSheets();
  dispatch(AccountAction.signOut);
  vi.restoreAllMocks();
});

/**
 * Waits for the button, so taps can follow each other directly. A text as `name` has to match
 * completely: "Collect" doesn't find "Collect 5 USDT".
 */
const tap = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));

test.each([
  [
    'yes',
    (grant: () => void) => {
      grant();
      return of({ collect_success: true });
    },
    'Your bonus is ready',
  ],
  [
    'accepted, with a lost response',
    (grant: () => void) => {
      // The bonus is granted although the request fails, so the sheet can learn of the success
      // only by reading the state again.
      grant();
      return throwError(() => ({ isUnknown: true }));
    },
    'Your bonus is ready',
  ],
  [
    'no',
    () => of({ collect_success: false, collect_fail_reason: 'need_deposit' }),
    'For this bonus you have to make a deposit first.',
  ],
])(
  'registers and collects with one request each; the server grants the bonus: %s',
  async (_, collect, expectedText) => {
    setDependenciesForTests('http://localhost');
    dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
    const post = mockServer(collect);
    render(<SheetsForTests />);
    // `orgRouteInfo` is the page to which users return after signing in.
    act(() => showRegisterSheet({ task_id: 'grid', orgRouteInfo: { routeName: 'VELKOR' } }));
    await screen.findByText('For a grid');
    // No value is missing.
    expect(screen.queryByText(/--/)).toBeNull();
    // Opening the sheet only reads; registering takes a tap.
    expect(post).not.toHaveBeenCalled();
    await tap('Register');
    // Opens the sheet of the bonus, which has the button that sends the request.
    await tap('Collect');
    // Counted after both taps, which shows that moving on to the bonus's sheet sent nothing.
    expect(post).toHaveBeenCalledTimes(1);
    await tap('Collect 5 USDT');
    await screen.findByText(expectedText);
    // The second post is the collection. The exact count also rules out that a lost response makes
    // the app send it again.
    expect(post).toHaveBeenCalledTimes(2);
    // After a rejection the bonus is still "un_collect", so the checks below don't apply.
    if (expectedText !== 'Your bonus is ready') return;
    // The same link then shows what the bonus is for, instead of collecting it again.
    act(discardSheets);
    act(() => showRegisterSheet({ task_id: 'grid', orgRouteInfo: { routeName: 'VELKOR' } }));
    // The status is now "un_use", so `RegisterSheet` hands over to `ClaimSheet` as soon as the
    // task is loaded.
    await screen.findByText(expectedText);
    expect(screen.queryByRole('button', { name: /Collect/ })).toBeNull();
  },
);

test('offers to collect a bonus once its condition is met elsewhere', async () => {
  // Fakes intervals only, so the test can trigger the periodic reload by hand while timeouts and
  // the date go on as usual.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  // Also runs if the test fails. `restoreAllMocks` doesn't bring back the real timers.
  onTestFinished(() => void vi.useRealTimers());
  setDependenciesForTests('http://localhost');
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  const bonus = { bonus_id: '7', bonus_amount: '5', status: 'un_collect', expire_time: now() + day };
  // Read anew by the mocked `get` for each request, so assigning it changes what the server
  // reports next.
  let state: object = { sendable: true };
  vi.spyOn(Network, 'get').mockImplementation(
    ({ url }) =>
      of(url.endsWith('/task_state/') ? { task_registered: true, bonus, ...state } : bonus) as never,
  );
  // The rejection also changes the state, so later reads agree with the response.
  vi.spyOn(Network, 'post').mockImplementation(() => {
    state = { sendable: false, fail_reason: 'need_deposit' };
    return of({ collect_success: false, collect_fail_reason: 'need_deposit' }) as never;
  });
  render(<SheetsForTests />);
  act(() => showClaimSheet({ bonus_id: '7', orgRouteInfo: { routeName: 'VELKOR' } }));
  await tap('Collect 5 USDT');
  await screen.findByText('For this bonus you have to make a deposit first.');
  // Stands for a deposit made outside the sheet, which therefore gets no event about it.
  state = { sendable: true };
  // The sheet has to load the state again within these ten seconds without a tap.
  act(() => void vi.advanceTimersByTime(10_000));
  expect(await screen.findByRole('button', { name: 'Collect 5 USDT' })).toBeTruthy();
});

test('a bonus that was never collected in time is over', async () => {
  setDependenciesForTests('http://localhost');
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  // Without an amount or an expiry time, the status alone has to tell that the bonus is over.
  vi.spyOn(Network, 'get').mockReturnValue(of({ bonus_id: '8', status: 'uncollect_expired' }) as never);
  render(<SheetsForTests />);
  act(() => showClaimSheet({ bonus_id: '8', orgRouteInfo: { routeName: 'VELKOR' } }));
  expect(await screen.findByText('This bonus is over')).toBeTruthy();
});

test('guests see that a task has ended, and aren’t asked to sign in', async () => {
  setDependenciesForTests('http://localhost');
  const task = { task_id: 'grid', start_time: now() - 2 * day, end_time: now() - day };
  // The task ended a day ago and nobody is signed in, so `RegisterSheet` takes its texts for
  // guests, which insert the bonus's description.
  vi.spyOn(Network, 'get').mockReturnValue(of({ bonus: { bonus_copywriting: 'For a grid' }, task }) as never);
  render(<SheetsForTests />);
  act(() => showRegisterSheet({ task_id: 'grid', orgRouteInfo: { routeName: 'VELKOR' } }));
  await screen.findByText('It is over');
  await screen.findByText(/^For a grid: this ended on /);
  expect(screen.queryByText(/Sign in/)).toBeNull();
});

test('guests see an error for an ended task without a bonus', async () => {
  setDependenciesForTests('http://localhost');
  const task = { task_id: 'grid', start_time: now() - 2 * day, end_time: now() - day };
  // The task is known, so this isn't the case of an unknown task. The texts for guests need a
  // bonus, though, so the sheet falls back to the general failure and its support button.
  vi.spyOn(Network, 'get').mockReturnValue(of({ task_registered: false, task }) as never);
  render(<SheetsForTests />);
  act(() => showRegisterSheet({ task_id: 'grid', orgRouteInfo: { routeName: 'VELKOR' } }));
  await screen.findByText("This bonus can't be shown");
  expect(screen.getByRole('button', { name: /support/i })).toBeTruthy();
});

test('offers neither a sign-in nor a registration for a task that the server doesn’t know', async () => {
  setDependenciesForTests('http://localhost');
  // With neither a bonus nor a task in the response, the sheet treats the task as unknown.
  vi.spyOn(Network, 'get').mockReturnValue(of({ task_registered: false }) as never);
  render(<SheetsForTests />);
  act(() => showRegisterSheet({ task_id: 'gone', orgRouteInfo: { routeName: 'VELKOR' } }));
  await screen.findByText("This bonus can't be shown");
  // Signing in while the sheet is open must not turn the error into an offer: the check for an
  // unknown task comes before the one for the account.
  act(() => dispatch(AccountAction.signIn, { userId: '1', accounts: [] }));
  await screen.findByText("This bonus can't be shown");
  expect(screen.queryByRole('button', { name: /Sign in|Register/ })).toBeNull();
});

test('a response without the bonus keeps the known one', async () => {
  setDependenciesForTests('http://localhost');
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  const post = mockServer(() => of({}));
  // Registers the user, but responds without the bonus.
  const register = post.getMockImplementation();
  // `register` is the handler from before this replacement, so calling it sets the status to
  // "un_collect" without recursion.
  post.mockImplementation((options) => {
    register?.(options);
    return of({ task_registered: true }) as never;
  });
  render(<SheetsForTests />);
  act(() => showRegisterSheet({ task_id: 'grid', orgRouteInfo: { routeName: 'VELKOR' } }));
  await tap('Register');
  // This button needs the bonus's ID, which was empty in the first read and is absent from the
  // response, so it comes from loading the task again.
  await screen.findByRole('button', { name: 'Collect' });
  expect(screen.getByText('For a grid')).toBeTruthy();
});

test.each([
  [{ task_registered: true }, 'You are registered'],
  // Without the task, the reason can't be explained.
  [{ task_registered: false, failed_reason: 'only_invited' }, "This bonus can't be shown"],
])('offers registration although the task can’t be loaded; response: %o', async (response, title) => {
  setDependenciesForTests('http://localhost');
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  // Since reads fail, there is no loaded task that could count as unknown or inactive, and the
  // signed-in user gets the offer.
  vi.spyOn(Network, 'get').mockReturnValue(throwError(() => ({ code: 404 })));
  vi.spyOn(Network, 'post').mockReturnValue(of(response) as never);
  render(<SheetsForTests />);
  act(() => showRegisterSheet({ task_id: 'unread', orgRouteInfo: { routeName: 'VELKOR' } }));
  await tap('Register');
  await screen.findByText(title);
  // Without an ID there is nothing to collect, even after a successful registration.
  expect(screen.queryByRole('button', { name: 'Collect' })).toBeNull();
});
