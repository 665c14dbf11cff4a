/*
 * Runs `submitWithdrawal` from the tap to the outcome sheet, with rendered sheet hosts and only
 * the service and network calls replaced. The shared `history` and `coins` are the server's state:
 * the mocks read them at each call, so a test changes the server in the middle of a run by
 * assigning them. A run is started without awaiting it, continued by pressing buttons, and judged
 * by the texts shown and the calls received. Where a response is lost, the clock must be moved
 * past the search before the outcome appears. A test with a second run discards the sheets of the
 * first one before it.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { of, Subject, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { isUnanswered } from '@/change/recovery/unanswered';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { resolveDWCoins } from '@/wallet/coins/chainCoin';
import { chainCoins } from '@/wallet/coins/chainCoins';
import type { Withdrawal } from '@/wallet/withdrawal/withdrawal';
import { dedupeKeyOf, submitWithdrawal, withdrawalLockKey } from './submitWithdrawal';

const row = { name: 'XRP', code: 'XRP_XRP', protocol: 'XRP', fee: '0.2', has_tag: true, withdraw: true };
/**
 * This is the coin as the form knew it, with a fee of 0.2. Tests change `coins` instead, so that
 * the reloaded coin differs from this one.
 */
const coin = resolveDWCoins(row);
// Tests that lose a response use an amount of their own, as an unanswered request is remembered beyond its test.
const withdrawal: Withdrawal = { coin, amount: '20', address: 'rAbc', memo: '77' };
const receiver = { uid: '5', nickname: 'Ann', head_path: '' };
/**
 * `isUnknown` marks a request without an answer, as opposed to one that was rejected. The factory
 * creates a new error for each subscription, so tests can share this constant.
 */
const lostResponse = throwError(() => ({ code: -1, message: '', isUnknown: true }));

const startVerification = vi.fn<typeof AccountService.generateMfaParams>();
const send = vi.fn<typeof AccountService.withdraw>();
let history: object[] = [];
let coins: object[] = [];

beforeEach(() => {
  // With `shouldAdvanceTime`, the fake clock also follows real time, so `findBy…` and `waitFor`
  // keep polling, while a test can still skip minutes at once.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  setDependenciesForTests('http://127.0.0.1:9');
  history = [];
  coins = [row];
  // Otherwise, coins cached by the preceding test could still count as fresh, and its fee would be
  // used.
  void queries.drop(chainCoins.key);
  // `mockReset` also removes return values set by a test. With an empty `verify_items`, the flow
  // goes on to the request without asking for a code.
  startVerification.mockReset().mockReturnValue(of({ txn_id: 't1', verify_items: [] }));
  send.mockReset().mockReturnValue(of({ id: '1' }));
  vi.spyOn(AccountService, 'generateMfaParams').mockImplementation(startVerification);
  vi.spyOn(AccountService, 'withdraw').mockImplementation(send);
  // Only the history is requested with `get`, and only the coins with `post`.
  vi.spyOn(Network, 'get').mockImplementation(() => of({ transactions: history }) as never);
  // The arrow function reads `coins` when it is called. A fixed return value would miss later
  // assignments.
  vi.spyOn(Network, 'post').mockImplementation(() => of(coins) as never);
  render(
    <>
      <SheetHost />
      <OverlayHost />
    </>,
  );
});
afterEach(() => {
  // Many tests end with a sheet open, whose texts the next test may search for too. `act` is
  // needed because closing sheets updates the mounted hosts.
  act(discardSheets);
  vi.useRealTimers();
});

/**
 * Waits for the button, as a sheet opens only after asynchronous steps such as reloading the coin.
 */
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByLabelText(name));
/** Label of the button that sends the withdrawal. */
const submitButton = /^(Withdraw|Send) \d+ XRP$/;
/**
 * The pattern accepts whole amounts only, so a test that confirms needs an amount without
 * decimals.
 */
const confirm = () => press(submitButton);

test('verifies and sends exactly what was confirmed', async () => {
  // Awaiting this would block the test, as the run waits for the button that is pressed below.
  void submitWithdrawal(withdrawal);
  // 20 minus the fee of 0.2.
  await screen.findByText('19.8 XRP');
  await confirm();
  await screen.findByText('Withdrawal submitted');
  const { biz_params } = startVerification.mock.calls[0]?.[0] ?? {};
  // The request contains the full 20, not the 19.8 shown as received.
  expect(biz_params).toMatchObject({ code: 'XRP_XRP', amount: '20', address: 'rAbc', tag: '77' });
  // Comparing the whole list of calls also proves that there was exactly one request.
  expect(send.mock.calls).toEqual([[{ ...(biz_params as object), txn_id: 't1' }]]);
});

test('confirms the current fee if it has risen since the form was opened', async () => {
  coins = [{ ...row, fee: '5' }];
  void submitWithdrawal(withdrawal);
  // 20 minus the new fee of 5.
  expect(await screen.findByText('15 XRP')).toBeTruthy();
});

test.each([
  ['the fee is as high as the amount', { fee: '20' }, /more than the fee of 20 XRP/],
  ['the minimum has risen', { limits: { withdraw: { min: 50 } } }, /The minimum is 50 XRP/],
  ['fewer decimals are allowed', { precision: 0 }, /Enter a whole number/, '20.5'],
  ['the chain has closed', { withdraw: false }, /can't be withdrawn on this network/],
])('asks for no confirmation and sends nothing if %s', async (_, change, expectedText, amount = '20') => {
  // The withdrawal keeps the earlier coin, so the expected text depends on the limits of the
  // reloaded one.
  coins = [{ ...row, ...change }];
  void submitWithdrawal({ ...withdrawal, amount });
  await screen.findByText(expectedText);
  expect(screen.queryByLabelText(submitButton)).toBeNull();
  expect(startVerification).not.toHaveBeenCalled();
});

test.each([
  ['rises', '5', /Something changed while you were looking/, 0],
  // Lower fees also change the received amount, by which the withdrawal may have to be found after a lost response.
  ['falls', '0.1', /Something changed while you were looking/, 0],
  ['becomes unknown', undefined, /Something changed while you were looking/, 0],
  ['has another notation', '0.20', 'Withdrawal submitted', 1],
])('handles a fee that %s during the confirmation', async (_, fee, expectedText, times) => {
  void submitWithdrawal(withdrawal);
  await screen.findByText('19.8 XRP');
  // Assigned only after 19.8 is shown, so the confirmed fee is 0.2. An unknown fee is simulated by
  // a coin that is no longer listed. "0.20" passes because fees are compared as numbers.
  coins = fee === undefined ? [] : [{ ...row, fee }];
  // Results of checks expire after a second. Then, the coin is loaded again before the request.
  await act(() => vi.advanceTimersByTimeAsync(2000));
  await confirm();
  await screen.findByText(expectedText);
  expect(startVerification).toHaveBeenCalledTimes(times);
});

test('stops if the fee rises during the verification, and can be submitted again', async () => {
  // Keeps the verification pending until the test emits a value, so the fee can change in between.
  const verification = new Subject<{ txn_id: string; verify_items: never[] }>();
  startVerification.mockReturnValue(verification);
  void submitWithdrawal(withdrawal);
  await screen.findByText('19.8 XRP');
  await confirm();
  await vi.waitFor(() => expect(startVerification).toHaveBeenCalled());
  coins = [{ ...row, fee: '5' }];
  // The app can be closed while the user looks for the code: nothing was sent then.
  expect(await isUnanswered(withdrawalLockKey, dedupeKeyOf(withdrawal))).toBe(false);
  // The verification takes two minutes. Before the request, the coin is loaded again.
  await act(() => vi.advanceTimersByTimeAsync(120_000));
  verification.next({ txn_id: 't1', verify_items: [] });
  await screen.findByText(/Something changed while you were looking/);
  expect(send).not.toHaveBeenCalled();
  // Closes the message of the first run, so that the texts found below belong to the second.
  act(discardSheets);

  startVerification.mockReturnValue(of({ txn_id: 't2', verify_items: [] }));
  void submitWithdrawal(withdrawal);
  await screen.findByText('15 XRP');
  await confirm();
  await screen.findByText('Withdrawal submitted');
});

test('reports a withdrawal that was rejected while its response was lost', async () => {
  send.mockImplementation(({ client_order_id }) => {
    // The record appears under the id of the request itself, so the search can find it although
    // the response is lost. Its status then leads to "Not sent" instead of "Withdrawal submitted".
    history = [{ client_order_id, status: 'REJECTED', reason: 'riskyAccount' }];
    return lostResponse;
  });
  void submitWithdrawal({ ...withdrawal, amount: '25' });
  await confirm();
  // The clock may move only once the request has been made. Otherwise, the 12 seconds could pass
  // before the search begins.
  await vi.waitFor(() => expect(send).toHaveBeenCalled());
  // By then, the search for the withdrawal has ended.
  await act(() => vi.advanceTimersByTimeAsync(12_000));
  await screen.findByText('Not sent');
  screen.getByText(/had to be checked first. Your coins are back/);
});

test('sends an internal transfer with UID and address, without a memo', async () => {
  // The coin uses memos, but the question about a missing one is skipped for internal transfers.
  // No fee is deducted either, so the text names the full 20.
  void submitWithdrawal({ ...withdrawal, memo: '', address: 'rFriend', receiver });
  await confirm();
  await screen.findByText('Sending 20 XRP');
  expect(send).toHaveBeenCalledWith(expect.objectContaining({ uid: '5', address: 'rFriend', amount: '20' }));
});

test('asks about a missing memo first, and sends nothing if the user cancels', async () => {
  const outcome = submitWithdrawal({ ...withdrawal, memo: '' });
  await screen.findByText('No memo?');
  await press('Cancel');
  // A stopped run shows no outcome sheet, so the test checks the returned promise.
  expect(await outcome).toMatchObject({ status: 'stopped' });
  expect(startVerification).not.toHaveBeenCalled();
});

test.each([
  ['is in the history', '21', true, 'Withdrawal submitted'],
  ['is not found', '22', false, 'It may have been sent'],
])('sends a withdrawal once after a lost response if it %s', async (_, amount, isInHistory, expectedText) => {
  send.mockImplementation(({ client_order_id }) => {
    // Filled during the request, so that only the search after the lost response can find the
    // record.
    if (isInHistory) history = [{ client_order_id }];
    return lostResponse;
  });
  void submitWithdrawal({ ...withdrawal, amount });
  await confirm();
  await vi.waitFor(() => expect(send).toHaveBeenCalled());
  // By then, the search for the withdrawal has ended.
  await act(() => vi.advanceTimersByTimeAsync(12_000));
  await screen.findByText(expectedText);
  expect(send).toHaveBeenCalledTimes(1);
});

test.each([
  ['the balance is still sufficient', '24', '100', {}],
  ['the balance is now too low', '26', '1', {}],
  [
    'its record contains the received amount, after another fee',
    '28',
    '100',
    { amount: '27.9', fee: { cost: '0.1' } },
  ],
])(
  'searches for an unanswered withdrawal before it is sent again: %s',
  async (_, amount, available, record) => {
    const sameWithdrawal = { ...withdrawal, amount };
    send.mockReturnValue(lostResponse);
    void submitWithdrawal(sameWithdrawal);
    await confirm();
    await vi.waitFor(() => expect(send).toHaveBeenCalled());
    // By then, the search for the withdrawal has ended.
    await act(() => vi.advanceTimersByTimeAsync(12_000));
    await screen.findByText('It may have been sent');
    act(discardSheets);
    const { currency } = coin;
    // The record is then assigned to this request, so each case needs another id.
    history = [
      { id: amount, timestamp: Date.now(), currency, amount, address: 'rAbc', tag: '77', ...record },
    ];
    void submitWithdrawal(sameWithdrawal, { available });
    // Without a sufficient balance, nothing new can be sent, so there is no confirmation.
    if (available === '100') await confirm();
    await screen.findByText('Withdrawal submitted');
    screen.getByText(/Nothing new was sent/);
    // Counts both runs: the second one ended with the record that it found.
    expect(send).toHaveBeenCalledTimes(1);
  },
);

test('does not offer to repeat an earlier withdrawal after the chain has closed', async () => {
  const earlier = { ...withdrawal, amount: '31' };
  // Only the first request loses its response. The one for 32 gets the default answer again.
  send.mockReturnValueOnce(lostResponse);
  void submitWithdrawal(earlier);
  await confirm();
  await vi.waitFor(() => expect(send).toHaveBeenCalled());
  // By then, the search for the withdrawal has ended.
  await act(() => vi.advanceTimersByTimeAsync(12_000));
  await screen.findByText('It may have been sent');
  act(discardSheets);
  // After a later withdrawal, the app usually asks before it repeats the earlier one.
  void submitWithdrawal({ ...withdrawal, amount: '32' });
  await confirm();
  await screen.findByText('Withdrawal submitted');
  act(discardSheets);

  const { currency } = coin;
  history = [{ id: '31', timestamp: Date.now(), currency, amount: '31', address: 'rAbc', tag: '77' }];
  coins = [{ ...row, withdraw: false }];
  // The clock hasn't moved since the withdrawal of 32 loaded the coins, so the cached, open chain
  // could still be used.
  await queries.drop(chainCoins.key);
  void submitWithdrawal(earlier);
  await screen.findByText(/Nothing new was sent/);
  // These are the requests for 31 and 32. Repeating 31 added none.
  expect(send).toHaveBeenCalledTimes(2);
});

test('rejects an amount above the balance', async () => {
  void submitWithdrawal({ ...withdrawal, amount: '27' }, { available: '1' });
  await screen.findByText(/balance is too low/);
  expect(startVerification).not.toHaveBeenCalled();
});

test('reports a failed attempt if the response is lost before the verification', async () => {
  // The loss occurs before any withdrawal request exists, so the outcome is a failed attempt and
  // not "It may have been sent".
  startVerification.mockReturnValue(lostResponse);
  void submitWithdrawal({ ...withdrawal, amount: '23' });
  await confirm();
  await screen.findByText('This attempt failed');
  expect(send).not.toHaveBeenCalled();
});
