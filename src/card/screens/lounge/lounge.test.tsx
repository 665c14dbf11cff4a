/*
 * Runs the benefits page against a small server kept in memory. The mocks of `Network.get` and
 * `Network.post` read and change `account` and `price`, so a test steers the server by assigning
 * variables, before it opens the page or between two clicks. `beforeEach` resets them and signs a
 * user in. The tests then check the text on the screen, the server's state and the list of posted
 * requests.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { OtpState } from '@/account/client/OtpState';
import { AccountAction } from '@/account/state/accountInfo';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { Log } from '@/network/log/Log';
import { queryClient } from '@/network/query/cache';
import { Network } from '@/network/request/Network';
import { signedIn } from '../../../../sandbox/core/signedIn';
import VipLoungeBenefits from './VipLoungeBenefits';

const secret = 'VP-0123456789AB';
const card = { card_id: '7', card_type: 'VIP', status: 'ACTIVE', is_owner: true };

/** The user's credits and passes on the mocked server. */
let account: { points: number; passes: string[] };
/** Credits that the server currently asks for a pass. */
let price: number;
/**
 * POST requests in the order in which they were sent, each with the last part of its path. GET
 * requests aren't recorded here.
 */
const sentRequests: [path: string, data: unknown][] = [];
/**
 * Applies to one response only: the mock of `post` clears it after reading it.
 */
let losesNextResponse = false;
/** If false, the server's response contains the code under an unknown name. */
let isCodeSent = true;

beforeEach(() => {
  account = { points: 150, passes: [] };
  price = 100;
  sentRequests.length = 0;
  losesNextResponse = false;
  isCodeSent = true;
  // A function, so that each response has the current price and count, even if a test changes them
  // while the page is open.
  const equity = () => ({
    equity_id: 'PRIORITY_PASS',
    need_points: price,
    cur_exchange_times: account.passes.length,
  });
  const lists: Record<string, () => object[]> = {
    'card/list': () => [card],
    'card/balance': () => [{ card_id: '7', coin: 'USDT', free: '1', points: account.points }],
    'equity/list': () => [equity()],
  };
  vi.spyOn(Network, 'get').mockImplementation(({ url }) => {
    // Finds the list by the end of the URL. Other paths get an empty list instead of an error, so
    // a request that doesn't matter here can't break a test.
    const name = Object.keys(lists).find((path) => url.endsWith(`/${path}`));
    return of({ list: (name && lists[name]?.()) ?? [] }) as never;
  });
  vi.spyOn(Network, 'post').mockImplementation(({ url, data, once: requestId }) => {
    const path = url.split('/').at(-1) ?? '';
    sentRequests.push([path, data]);
    if (path === 'redeem_detail')
      return of(isCodeSent ? { redeem_code: secret } : { code_: secret }) as never;
    // A request that is repeated with the same id redeems only one pass.
    if (path === 'redeem' && !account.passes.includes(String(requestId))) {
      account.passes.push(String(requestId));
      account.points -= 100;
    }
    // Read after the account has changed: the pass is redeemed, but the app gets an error that
    // leaves the outcome unknown. A repeat with the same id adds no second pass and gets a normal
    // response, as the flag is cleared by then.
    const isLost = losesNextResponse;
    losesNextResponse = false;
    return isLost ? throwError(() => ({ isUnknown: true })) : (of(equity()) as never);
  });
  // Verifications need no codes.
  vi.spyOn(AccountService, 'generateMfaParams').mockReturnValue(of({ txn_id: 't1', verify_items: [] }));
  signInForTests('http://127.0.0.1:9', signedIn, { otpState: OtpState.BOUND });
});

/**
 * `Home` and `Next` are mere placeholders; `Next` gives a test somewhere to go when it leaves the
 * benefits page.
 */
const open = () =>
  openPageForTests({ Home: () => 'Home', VipLoungeBenefits, Next: () => 'Next' }, 'VipLoungeBenefits');

test('redeems a pass once despite a lost response, and keeps its code only on the visible page', async () => {
  const user = await open();
  losesNextResponse = true;
  await user.click(await screen.findByRole('button', { name: 'Redeem' }));
  await screen.findByText(/costs 100 credits/);
  // The button of the confirmation.
  await user.click(screen.getByLabelText('Redeem'));
  await user.click(await screen.findByRole('button', { name: 'Use now' }));
  await screen.findByText(secret);
  // 150 - 100 = 50 credits and one pass. A repeat under a new id would have left -50 credits and
  // two passes.
  expect(account).toMatchObject({ points: 50, passes: { length: 1 } });
  expect(sentRequests.at(-1)).toEqual(['redeem_detail', { equity_id: 'PRIORITY_PASS' }]);

  // Places where the code could remain after use: log, local storage, navigation state and cached
  // queries. They are searched while the code is on the screen, since before that its absence
  // would prove nothing.
  const cachedQueries = queryClient.getQueryCache().getAll();
  const storedData = [
    Log.lines(),
    Object.entries(localStorage),
    navigationContainerRef.getRootState(),
    cachedQueries.map(({ state }) => state.data),
  ];
  expect(JSON.stringify(storedData)).not.toContain(secret);
  // The navigation isn't a user event, so `act` makes React apply its updates. The page that was
  // left may stay mounted, which is why the whole document is searched and not just the visible
  // part.
  act(() => navigationContainerRef.navigate('Next' as never));
  await waitFor(() => expect(document.body.innerHTML).not.toContain(secret));
});

test('does not redeem a pass whose price has risen since it was displayed', async () => {
  const user = await open();
  await user.click(await screen.findByRole('button', { name: 'Redeem' }));
  await screen.findByText(/costs 100 credits/);
  // The price rises after the confirmation has shown 100 and before it is accepted. The 150
  // credits would cover 140 too, so only the comparison with the displayed price can stop the
  // redemption.
  price = 140;
  await user.click(screen.getByLabelText('Redeem'));
  await screen.findByText(/140/);
  expect(account).toEqual({ points: 150, passes: [] });
});

test('shows an error instead of an empty code', async () => {
  // One earlier redemption makes `cur_exchange_times` 1, so the page offers "Use now" at once.
  Object.assign(account, { passes: ['earlier'] });
  isCodeSent = false;
  const user = await open();
  await user.click(await screen.findByRole('button', { name: 'Use now' }));
  // The request must have been sent first: until then the copy button would be missing in any
  // case.
  await waitFor(() => expect(sentRequests.at(-1)?.[0]).toBe('redeem_detail'));
  expect(screen.queryByRole('button', { name: 'Copy the code' })).toBeNull();
  expect(await screen.findByText("It couldn't be read. Please try again later.")).toBeTruthy();
});

test('offers no button without enough credits', async () => {
  account.points = 99;
  await open();
  // Price and credits must both be displayed before the missing button means anything, because
  // there is none during loading either. 99 is just below the price of 100.
  await screen.findByText('100 credits');
  await screen.findByLabelText('99');
  expect(screen.queryByRole('button', { name: 'Redeem' })).toBeNull();
});

test('asks guests to sign in, and sends no requests', async () => {
  // Undoes the sign-in from `beforeEach`. It must precede `open`, or the page could start its
  // queries for a signed-in user.
  dispatch(AccountAction.signOut);
  await open();
  await screen.findByRole('button', { name: 'Sign in' });
  expect(Network.get).not.toHaveBeenCalled();
  // An unknown price reads "- credits".
  expect(screen.queryByText(/^(- credits|Try again)$/)).toBeNull();
});
