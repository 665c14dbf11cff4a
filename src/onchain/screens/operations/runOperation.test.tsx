import { act, fireEvent, render, screen } from '@testing-library/react';
import { map, of, throwError, timer } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { OutdatedError } from '@/change/checks';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import type { ChosenFees, OperationChoices } from '@/onchain/operations/choices';
import { toRouteQuote } from '@/onchain/records/operations';
import { toHistoryRecord } from '@/onchain/records/ownWallet';
import { ETH_ADDRESS, toToken } from '@/onchain/records/tokens';
import { runOperation } from './runOperation';

const eth = toToken({ token_address: ETH_ADDRESS, symbol: 'ETH', decimals: 18, price: '2500' });
const usdc = toToken({ token_address: `0x${'1'.repeat(40)}`, symbol: 'USDC', decimals: 6, price: '1' });
const recipient = `0x${'2'.repeat(40)}`;
const gas = { base_fee: '20000000000', priority_fee: '1000000000', gas_limit: '21000' };
// (20 + 1) gwei for each of 21,000 units of gas.
const fees: ChosenFees = { ...gas, type: 'medium', fee: '0.000441' };
const pending = {
  tx_id: '77',
  tx_type: 'transfer_out',
  status: 'pending',
  transfer_out: { token: eth, amount: '0.5', to_address: recipient },
  gas,
};
const record = toHistoryRecord(pending);
const createTransfer = (amount: string): OperationChoices['send'] => ({
  token: usdc,
  to_address: recipient,
  amount,
  fees,
});

const openTransaction = vi.fn<typeof AccountService.generateMfaParams>();
const post = vi.fn<(options: { url: string; data?: Record<string, unknown> }) => unknown>();
/** Record that the server returns for the app's operation id. */
let serverRecord: object | undefined;
const lostResponse = throwError(() => ({ code: -1, message: '', isUnknown: true }));

beforeEach(() => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  // A closed port: all requests are mocked below.
  setDependenciesForTests('http://127.0.0.1:9');
  serverRecord = undefined;
  // Without items to verify, the user needs to enter no codes.
  openTransaction.mockReset().mockReturnValue(of({ txn_id: 't1', verify_items: [] }));
  post.mockReset().mockReturnValue(of({ code: 0, data: { tx_id: '5' } }));
  vi.spyOn(AccountService, 'generateMfaParams').mockImplementation(openTransaction);
  vi.spyOn(Network, 'post').mockImplementation((options) => post(options as never) as never);
  vi.spyOn(Network, 'get').mockImplementation(({ url }) => {
    if (!url.includes('history_detail')) return of({}) as never;
    // 40011100: the history doesn't contain the operation.
    return (serverRecord ? of(serverRecord) : throwError(() => ({ code: 40011100 }))) as never;
  });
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

/** Labels of the confirmation buttons. */
const confirmButton = { name: /^(Send|Swap|Move|Speed up|Cancel it)$/ };
const confirm = async () => fireEvent.click(await screen.findByRole('button', confirmButton));
const sentRequests = () => post.mock.calls.map(([{ url, data }]) => [url.split('/').at(-1), data]);

test('verifies and sends exactly what was confirmed, even if the page changes meanwhile', async () => {
  // 25 USDC, which has 6 decimals.
  const choice = createTransfer('25000000');
  const outcome = runOperation('send', choice);
  choice.amount = '99000000';
  choice.to_address = `0x${'3'.repeat(40)}`;
  await screen.findByText('25 USDC');
  // Distinguishes the token's contract from the recipient.
  expect(screen.getByText('Contract address')).toBeTruthy();
  // The recipient's address is shown in groups of four.
  expect(document.body.textContent).toContain('2222 2222');
  await confirm();
  expect(await outcome).toMatchObject({ status: 'accepted', reply: { tx_id: '5' } });
  const { usage, biz_params } = openTransaction.mock.calls[0]?.[0] ?? {};
  expect(usage).toBe('trelm_transfer');
  expect(biz_params).toEqual({
    client_order_id: expect.any(String),
    token_address: usdc.token_address,
    to_address: recipient,
    amount: '25000000',
    ...gas,
  });
  expect(sentRequests()).toEqual([['transfer', { ...(biz_params as object), txn_id: 't1' }]]);
});

test.each<[string, () => Promise<unknown>, string, object]>([
  [
    'transfers to the exchange without an address',
    () => runOperation('toExchange', { token: eth, amount: '1000000000000000000', fees }),
    'transfer',
    {
      to_type: 'velkor_deposit',
      client_order_id: expect.any(String),
      token_address: ETH_ADDRESS,
      amount: '1000000000000000000',
      ...gas,
    },
  ],
  [
    'speeds up a transaction with both fees',
    () => runOperation('speedUp', { record, fees }),
    'accelerate_tx',
    { tx_id: '77', base_fee: gas.base_fee, priority_fee: gas.priority_fee },
  ],
  [
    'cancels a transaction with both fees',
    () => runOperation('cancel', { record, fees }),
    'cancel_tx',
    { tx_id: '77', base_fee: gas.base_fee, priority_fee: gas.priority_fee },
  ],
])('%s, and needs no verification', async (_, run, path, data) => {
  // Speeding up and cancelling require that the transaction is unchanged.
  serverRecord = pending;
  const outcome = run();
  await confirm();
  expect(await outcome).toMatchObject({ status: 'accepted' });
  expect(openTransaction).not.toHaveBeenCalled();
  expect(sentRequests()).toEqual([[path, data]]);
});

test.each([
  ['has succeeded', { status: 'success' }],
  ['has another base fee', { gas: { ...gas, base_fee: '21000000000' } }],
  ['has another priority fee', { gas: { ...gas, priority_fee: '1100000000' } }],
])('does not speed up a transaction that %s since it was displayed', async (_, changed) => {
  serverRecord = { ...pending, ...changed };
  const speedUpOutcome = runOperation('speedUp', { record, fees });
  await confirm();
  expect(await speedUpOutcome).toMatchObject({ status: 'rejected', error: new OutdatedError() });
  expect(sentRequests()).toEqual([]);
});

let amount = 30;
// Response, whether the history then contains the operation, expected status, and milliseconds until the history was searched.
test.each<[string, unknown, boolean, string, number]>([
  ['after a lost response, if the history contains it', lostResponse, true, 'accepted', 500],
  ["after a lost response, if the history doesn't contain it", lostResponse, false, 'unknown', 12_000],
  ['if the server already knows its id', throwError(() => ({ code: 40010500 })), true, 'accepted', 0],
  [
    "if the server already knows its id, but the history doesn't contain it",
    throwError(() => ({ code: 40010500 })),
    false,
    'unknown',
    12_000,
  ],
  ['if it is still being processed', throwError(() => ({ code: 40010700 })), false, 'unknown', 12_000],
  ['if the server rejects it', of({ code: 40010400 }), false, 'rejected', 0],
])('sends an operation once %s', async (_, response, isInHistory, expectedStatus, time) => {
  post.mockImplementation(() => {
    if (isInHistory) serverRecord = { tx_id: '8' };
    return response;
  });
  // Each case has another amount, as the same one would count as a retry.
  const outcome = runOperation('send', createTransfer(String((amount += 1))));
  await confirm();
  await vi.waitFor(() => expect(post).toHaveBeenCalled());
  await act(() => vi.advanceTimersByTimeAsync(time));
  expect(await outcome).toMatchObject({
    status: expectedStatus,
    ...(expectedStatus === 'accepted' && { reply: { tx_id: '8' } }),
  });
  expect(post).toHaveBeenCalledTimes(1);
});

test('sends nothing more after the server has reported a known id, until the history contains the operation', async () => {
  // 40010500: the server already knows the id.
  post.mockReturnValue(throwError(() => ({ code: 40010500 })));
  const tap = async () => {
    const ended = vi.fn();
    void runOperation('send', createTransfer('7700')).then(ended);
    await confirm();
    await vi.waitFor(async () => {
      await act(() => vi.advanceTimersByTimeAsync(1000));
      expect(ended).toHaveBeenCalled();
    });
    const notice = screen.queryByRole('button', { name: 'OK' });
    if (notice) fireEvent.click(notice);
    act(discardSheets);
    return ended.mock.lastCall?.[0].status;
  };
  expect(await tap()).toBe('unknown');
  post.mockReturnValue(of({ code: 0, data: { tx_id: '9' } }));
  expect(await tap()).toBe('unknown');
  expect(post).toHaveBeenCalledOnce();
  serverRecord = { tx_id: '8' };
  expect(await tap()).toBe('accepted');
  expect(post).toHaveBeenCalledOnce();
});

// The history contains the operation, so the server has received it. Unknown statuses then count as a success.
test.each([
  ['success', 'accepted'],
  ['a new word', 'accepted'],
  ['failed', 'rejected'],
  ['cancelled', 'rejected'],
])('after a lost response and with status "%s", ends as %s', async (status, expectedStatus) => {
  post.mockImplementation(() => {
    serverRecord = { tx_id: '8', status };
    return lostResponse;
  });
  // Each status has another amount, as the same one would count as a retry.
  const outcome = runOperation('send', createTransfer(`1${status.length}`));
  await confirm();
  await vi.waitFor(() => expect(post).toHaveBeenCalled());
  await act(() => vi.advanceTimersByTimeAsync(500));
  expect((await outcome).status).toBe(expectedStatus);
});

const createSwap = (): OperationChoices['swap'] => ({
  in_token: eth,
  out_token: usdc,
  quote: toRouteQuote({
    in_token: ETH_ADDRESS,
    out_token: usdc.token_address,
    in_amount: '100000000000000000',
    out_amount: '250000000',
    min_out_amount: '248750000',
    slippage: '0.5',
    gas_limit: '150000',
    contract_address: recipient,
  }),
  tax: '0',
  fees,
  is_auto: true,
});
const isConfirmDisabled = async () =>
  (await screen.findByRole('button', confirmButton)).getAttribute('aria-disabled') === 'true';

test('shows the minimum received amount of a swap, and lets the quote expire after 12 seconds', async () => {
  const renew = vi.fn();
  const outcome = runOperation('swap', createSwap(), { renew });
  // 250 USDC minus the slippage of 0.5%.
  await screen.findByText('248.75 USDC');
  expect(await isConfirmDisabled()).toBe(false);
  expect(screen.getByText(/^Confirm within/)).toBeTruthy();
  await act(() => vi.advanceTimersByTimeAsync(12_500));
  expect(screen.getByRole('alert').textContent).toContain('run out');
  expect(screen.queryByRole('button', confirmButton)).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Get a new price' }));
  expect(await outcome).toMatchObject({ status: 'stopped' });
  expect(renew).toHaveBeenCalledOnce();
});

test.each([
  // The minimum that the user has confirmed.
  ['still brings enough is sent', '248750000', true],
  ['brings too little is rejected, and a new quote requested', '248749999', false],
])('after a long verification, a swap whose new quote %s', async (_, out_amount, isSent) => {
  const { quote } = createSwap();
  // Simulates a long verification.
  openTransaction.mockImplementation(() =>
    timer(40_000).pipe(map(() => ({ txn_id: 't1', verify_items: [] }) as never)),
  );
  post.mockImplementation(({ url }) =>
    of(url.endsWith('swap_route') ? { ...quote, out_amount } : { code: 0, data: { tx_id: '5' } }),
  );
  const renew = vi.fn();
  const outcome = runOperation('swap', createSwap(), { renew });
  await confirm();
  await act(() => vi.advanceTimersByTimeAsync(41_000));
  expect(await outcome).toMatchObject({ status: isSent ? 'accepted' : 'rejected' });
  expect(sentRequests().map(([path]) => path)).toEqual(isSent ? ['swap_route', 'swap'] : ['swap_route']);
  expect(renew).toHaveBeenCalledTimes(isSent ? 0 : 1);
});

test.each([
  ['a dangerous operation', createSwap(), [{ message: 'Nobody can sell it', isDangerous: true }]],
  ['an unknown amount', { ...createSwap(), out_token: { ...usdc, decimals: undefined } }, []],
])('disables the confirmation of %s', async (_, choice, warnings) => {
  void runOperation('swap', choice, { warnings });
  expect(await isConfirmDisabled()).toBe(true);
  expect(screen.queryByText(/^Confirm within/)).toBeNull();
});
