import { act, fireEvent, render, screen } from '@testing-library/react';
import { of, Subject, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { chainCoins } from '@/wallet/coins/chainCoins';
import { resolveDWCoins } from '@/wallet/terms';
import type { Withdrawal } from '@/wallet/withdrawal/withdrawal';
import { submitWithdrawal } from './submitWithdrawal';

const row = { name: 'XRP', code: 'XRP_XRP', protocol: 'XRP', fee: '0.2', has_tag: true, withdraw: true };
const coin = resolveDWCoins(row);
const chosen: Withdrawal = { coin, amount: '20', address: 'rAbc', memo: '77' };
const friend = { uid: '5', nickname: 'Ann', head_path: '' };
const lost = throwError(() => ({ code: -1, message: '', isUnknown: true }));

const openTransaction = vi.fn<typeof AccountService.generateMfaParams>();
const send = vi.fn<typeof AccountService.withdraw>();
let history: object[] = [];
let coins: object[] = [];

beforeEach(() => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  setDependenciesForTests('http://127.0.0.1:9');
  history = [];
  coins = [row];
  void queries.drop(chainCoins.key);
  openTransaction.mockReset().mockReturnValue(of({ txn_id: 't1', verify_items: [] }));
  send.mockReset().mockReturnValue(of({ id: '1' }));
  vi.spyOn(AccountService, 'generateMfaParams').mockImplementation(openTransaction);
  vi.spyOn(AccountService, 'withdraw').mockImplementation(send);
  vi.spyOn(Network, 'get').mockImplementation(() => of({ transactions: history }) as never);
  vi.spyOn(Network, 'post').mockImplementation(() => of(coins) as never);
  render(
    <>
      <SheetHost />
      <OverlayHost />
    </>,
  );
});
afterEach(() => {
  act(discardSheets);
  vi.useRealTimers();
});

const press = async (name: string | RegExp) => fireEvent.click(await screen.findByLabelText(name));
/** The last button says what it does. */
const sends = /^(Withdraw|Transfer) \d+ XRP$/;
const confirm = () => press(sends);

test('what was confirmed is what the proofs are about, and what is sent', async () => {
  void submitWithdrawal(chosen);
  await screen.findByText('19.8 XRP');
  await confirm();
  await screen.findByText('Withdrawal submitted');
  const { biz_params } = openTransaction.mock.calls[0]?.[0] ?? {};
  expect(biz_params).toMatchObject({ code: 'XRP_XRP', amount: '20', address: 'rAbc', tag: '77' });
  expect(send.mock.calls).toEqual([[{ ...(biz_params as object), txn_id: 't1' }]]);
});

test('a fee that has risen since the form was opened is confirmed as it is now', async () => {
  coins = [{ ...row, fee: '5' }];
  void submitWithdrawal(chosen);
  expect(await screen.findByText('15 XRP')).toBeTruthy();
});

test.each([
  ['its fee is all that would leave', { fee: '20' }, /more than the fee of 20 XRP/],
  ['more must leave at once', { limits: { withdraw: { min: 50 } } }, /The minimum is 50 XRP/],
  ['it has fewer decimals', { precision: 0 }, /Enter a whole number/, '20.5'],
  ['its chain has closed', { withdraw: false }, /This network is closed/],
])('nothing is confirmed or sent when meanwhile %s', async (_, change, told, amount = '20') => {
  coins = [{ ...row, ...change }];
  void submitWithdrawal({ ...chosen, amount });
  await screen.findByText(told);
  expect(screen.queryByLabelText(sends)).toBeNull();
  expect(openTransaction).not.toHaveBeenCalled();
});

test.each([
  ['rises', '5', /Something changed while you were looking/, 0],
  // A record that tells nothing but what arrives would not be known again by another press.
  ['falls', '0.1', /Something changed while you were looking/, 0],
  ['nobody tells any more', undefined, /Something changed while you were looking/, 0],
  ['is written in another way', '0.20', 'Withdrawal submitted', 1],
])('a fee that %s while the sheet is open', async (_, fee, told, times) => {
  void submitWithdrawal(chosen);
  await screen.findByText('19.8 XRP');
  coins = fee === undefined ? [] : [{ ...row, fee }];
  await act(() => vi.advanceTimersByTimeAsync(2000));
  await confirm();
  await screen.findByText(told);
  expect(openTransaction).toHaveBeenCalledTimes(times);
});

test('a fee that rises while the proofs are typed stops the withdrawal, and another try sends it', async () => {
  const typing = new Subject<{ txn_id: string; verify_items: never[] }>();
  openTransaction.mockReturnValue(typing);
  void submitWithdrawal(chosen);
  await screen.findByText('19.8 XRP');
  await confirm();
  await vi.waitFor(() => expect(openTransaction).toHaveBeenCalled());
  coins = [{ ...row, fee: '5' }];
  await act(() => vi.advanceTimersByTimeAsync(120_000));
  typing.next({ txn_id: 't1', verify_items: [] });
  await screen.findByText(/Something changed while you were looking/);
  expect(send).not.toHaveBeenCalled();
  act(discardSheets);

  openTransaction.mockReturnValue(of({ txn_id: 't2', verify_items: [] }));
  void submitWithdrawal(chosen);
  await screen.findByText('15 XRP');
  await confirm();
  await screen.findByText('Withdrawal submitted');
});

test('one that was turned down while its answer was lost is not told as submitted', async () => {
  send.mockImplementation(({ client_order_id }) => {
    history = [{ client_order_id, status: 'REJECTED', reason: 'riskyAccount' }];
    return lost;
  });
  void submitWithdrawal({ ...chosen, amount: '25' });
  await confirm();
  await vi.waitFor(() => expect(send).toHaveBeenCalled());
  await act(() => vi.advanceTimersByTimeAsync(12_000));
  await screen.findByText('Not sent');
  screen.getByText(/must be checked first. Your coins are back/);
});

test('another user is named by UID and address, and needs no memo', async () => {
  void submitWithdrawal({ ...chosen, memo: '', address: 'rFriend', receiver: friend });
  await confirm();
  await screen.findByText('Sent');
  expect(send).toHaveBeenCalledWith(expect.objectContaining({ uid: '5', address: 'rFriend', amount: '20' }));
});

test('a missing memo is asked about first; who stops there sends nothing', async () => {
  const end = submitWithdrawal({ ...chosen, memo: '' });
  await screen.findByText('No memo?');
  await press('Cancel');
  expect(await end).toMatchObject({ end: 'stopped' });
  expect(openTransaction).not.toHaveBeenCalled();
});

test.each([
  ['is in the history', '21', true, 'Withdrawal submitted'],
  ['is nowhere to be found', '22', false, 'It may have been sent'],
])('a withdrawal whose answer is lost and that %s is sent once', async (_, amount, isFound, told) => {
  send.mockImplementation(({ client_order_id }) => {
    if (isFound) history = [{ client_order_id }];
    return lost;
  });
  void submitWithdrawal({ ...chosen, amount });
  await confirm();
  await vi.waitFor(() => expect(send).toHaveBeenCalled());
  await act(() => vi.advanceTimersByTimeAsync(12_000));
  await screen.findByText(told);
  expect(send).toHaveBeenCalledTimes(1);
});

test.each([
  ['there is enough for another one', '24', '100', {}],
  ['it has taken what is missing now', '26', '1', {}],
  [
    'its record tells what has arrived, after another fee',
    '28',
    '100',
    { amount: '27.9', fee: { cost: '0.1' } },
  ],
])(
  'the same withdrawal, entered again after an unknown end, is looked for before anything is sent: %s',
  async (_, amount, available, record) => {
    const again = { ...chosen, amount };
    send.mockReturnValue(lost);
    void submitWithdrawal(again);
    await confirm();
    await vi.waitFor(() => expect(send).toHaveBeenCalled());
    await act(() => vi.advanceTimersByTimeAsync(12_000));
    await screen.findByText('It may have been sent');
    act(discardSheets);
    const { currency } = coin;
    history = [
      { id: amount, timestamp: Date.now(), currency, amount, address: 'rAbc', tag: '77', ...record },
    ];
    void submitWithdrawal(again, { available });
    if (available === '100') await confirm();
    await screen.findByText('Withdrawal submitted');
    screen.getByText(/Nothing new was sent/);
    expect(send).toHaveBeenCalledTimes(1);
  },
);

test('more than there is was never sent', async () => {
  void submitWithdrawal({ ...chosen, amount: '27' }, { available: '1' });
  await screen.findByText(/isn't enough of this coin/);
  expect(openTransaction).not.toHaveBeenCalled();
});

test('an answer that is lost before the proofs means that nothing was sent', async () => {
  openTransaction.mockReturnValue(lost);
  void submitWithdrawal({ ...chosen, amount: '23' });
  await confirm();
  await screen.findByText('Not sent');
  expect(send).not.toHaveBeenCalled();
});
