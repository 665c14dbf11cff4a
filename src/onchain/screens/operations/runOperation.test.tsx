/*
 * Runs whole operations through `runOperation`, from the confirmation sheet to the request, and
 * checks what is sent and how they end. `openTransaction` captures what the user verifies, `post`
 * captures the requests, and `serverHistory` supplies the current state of a pending transaction.
 * The tests hold the promise of `runOperation` while they operate the sheet, as awaiting it first
 * would block them. Swaps also depend on fake time, for the expiry of the quote and for the price
 * check after a slow verification.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { map, of, timer } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import type { OperationChoices } from '@/onchain/operations/choices';
import { toRouteQuote } from '@/onchain/records/operations';
import { toHistoryRecord } from '@/onchain/records/ownWallet';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import {
  confirm,
  confirmButton,
  createTransfer,
  eth,
  fees,
  gas,
  serverHistory,
  mockOperationsForEachTest,
  openTransaction,
  post,
  recipient,
  sentRequests,
  usdc,
} from './operationsForTests';
import { runOperation } from './runOperation';

/**
 * Serves twice: converted, as the `record` that the user sees, and raw, as the server's answer
 * when the app looks the transaction up again.
 */
const pending = {
  tx_id: '77',
  tx_type: 'transfer_out',
  status: 'pending',
  transfer_out: { token: eth, amount: '0.5', to_address: recipient },
  gas,
};
const record = toHistoryRecord(pending);

mockOperationsForEachTest();

test('verifies and sends exactly what was confirmed, even if the page changes meanwhile', async () => {
  // 25 USDC, which has 6 decimals.
  const choice = createTransfer('25000000');
  const outcome = runOperation('send', choice);
  // Changed before the user confirms. If the operation read the page's object instead of its own
  // frozen choice, 99 USDC would go to another address.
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
  // The request repeats the verified parameters, including the same `client_order_id`, and adds
  // only the id of the verification.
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
  serverHistory.record = pending;
  // `run` is a function so that the operation starts here, after the mocks are set, and not while
  // the table is built.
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
  // In the second case, for example, the user still sees a base fee of 20 gwei while the server
  // already has 21.
  serverHistory.record = { ...pending, ...changed };
  const speedUpOutcome = runOperation('speedUp', { record, fees });
  await confirm();
  expect(await speedUpOutcome).toMatchObject({ status: 'rejected', error: new OutdatedError() });
  expect(sentRequests()).toEqual([]);
});

/**
 * Pays 0.1 ETH (10^17 units with 18 decimals) for an estimated 250 USDC (250000000 units with 6
 * decimals).
 */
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
/**
 * Has to wait for the button, as the sheet is loaded lazily.
 */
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
  // The tap stores `renew` as the next action and closes the sheet. The operation therefore ends
  // as stopped, and `renew` runs after that, but before `outcome` resolves.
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
  // After the verification, the swap's check asks `swap_route` for a new quote, which is answered
  // without an envelope. Other requests get the usual `code` and `data`.
  post.mockImplementation(({ url }) =>
    of(url.endsWith('swap_route') ? { ...quote, out_amount } : { code: 0, data: { tx_id: '5' } }),
  );
  const renew = vi.fn();
  const outcome = runOperation('swap', createSwap(), { renew });
  await confirm();
  // Gets past the 40 seconds of the verification, when the 12 seconds of the confirmed quote are
  // long over.
  await act(() => vi.advanceTimersByTimeAsync(41_000));
  expect(await outcome).toMatchObject({ status: isSent ? 'accepted' : 'rejected' });
  expect(sentRequests().map(([path]) => path)).toEqual(isSent ? ['swap_route', 'swap'] : ['swap_route']);
  // No other button was tapped here: a rejection because of the price calls `renew` by itself.
  expect(renew).toHaveBeenCalledTimes(isSent ? 0 : 1);
});

test.each([
  ['a dangerous operation', createSwap(), [{ message: 'Nobody can sell it', isDangerous: true }]],
  ['an unknown amount', { ...createSwap(), out_token: { ...usdc, decimals: undefined } }, []],
])('disables the confirmation of %s', async (_, choice, warnings) => {
  // The outcome isn't awaited, as nobody confirms. The hook after each test discards the open
  // sheet.
  void runOperation('swap', choice, { warnings });
  // In the second case, units can't be converted to whole tokens without `decimals`, so the
  // received amount is unknown.
  expect(await isConfirmDisabled()).toBe(true);
  expect(screen.queryByText(/^Confirm within/)).toBeNull();
});
