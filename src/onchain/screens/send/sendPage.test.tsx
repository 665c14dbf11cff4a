/*
 * Renders the withdrawal page with mocked network responses and operates it as a user would, by
 * roles and visible texts. The mocks before each test provide a balance, a gas price and a fee
 * estimate that depends on the recipient; single tests replace parts of them. Most checks concern
 * when the send button is enabled and which transfer reaches `runOperation`. Others cover drafts,
 * warnings and data that is late, missing or from another user.
 */
import { act, cleanup, screen, waitFor } from '@testing-library/react';
import { NEVER, of, throwError } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { setBusy } from '@/change/busy';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { saveFieldDrafts } from '@/component/form/fieldDrafts';
import { discardSheets } from '@/component/sheet/appSheet';
import { Network } from '@/network/request/Network';
import { operationLockKey, sendDedupeKeyOf } from '@/onchain/operations/operationKinds';
import { toBalance } from '@/onchain/records/ownWallet';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import { refreshWallet } from '@/onchain/refreshWallet';
import * as operations from '@/onchain/screens/operations/runOperation';
import WalletWithdrawPage from './WalletWithdrawPage';

const ownAddress = `0x${'1'.repeat(40)}`;
const recipient = `0x${'2'.repeat(40)}`;
const rejectedAddress = `0x${'3'.repeat(40)}`;
/**
 * Prices are in wei: a base of 20 gwei and a priority fee of 1 gwei give the 21 gwei per unit of
 * gas behind the fees expected below.
 */
const gas = { type: 'medium', base_fee: '20000000000', priority_fee: '1000000000', wait_seconds: 12 };
/** Parameter of the page, which a previous user may have opened: their balance of 777 must not appear. */
const currentCoin = toBalance({ token_address: ETH_ADDRESS, symbol: 'ETH', decimals: 18, balance: '777' });

/**
 * Read at each request, so a test can change the balance while the page is open. `undefined`
 * leaves the request unanswered, like a balance that is still loading.
 */
let balance: object | undefined;
beforeEach(() => {
  // No server listens at this address: all responses are mocked.
  signInForTests('http://127.0.0.1:9', {});
  balance = { balance: '2' };
  vi.spyOn(Network, 'get').mockImplementation(({ url }) => {
    if (url.endsWith('token_balance')) return (balance ? of(balance) : NEVER) as never;
    if (url.endsWith('wallet_info')) return of({ address: ownAddress }) as never;
    if (url.endsWith('/history')) return of({ history: [] }) as never;
    return of(url.endsWith('gas_price') ? { eth_usd_price: '2500', options: [gas] } : {}) as never;
  });
  vi.spyOn(Network, 'post').mockImplementation(({ data }) => {
    const { to_address } = (data ?? {}) as { to_address?: string };
    // 40010600: the server rejects this address.
    if (to_address === rejectedAddress) return throwError(() => ({ code: 40010600 })) as never;
    // Different estimates reveal which recipient a fee was computed for: 21,000 units for the
    // user's own address, 30,000 for others.
    return of({ gas_limit: to_address === ownAddress ? '21000' : '30000' }) as never;
  });
});

/** `isFromTrelm`: sends to the user's account at the exchange, instead of an address. */
const open = (isFromTrelm = false) =>
  openPageForTests({ Home: () => 'Home', WalletWithdrawPage }, 'WalletWithdrawPage', {
    currentCoin,
    isFromTrelm,
  });
/**
 * `getByRole` throws if there is no such button, so a page that hasn't rendered can't pass as one
 * with an enabled button.
 */
const isSendDisabled = () =>
  screen.getByRole('button', { name: 'Send' }).getAttribute('aria-disabled') === 'true';

test('estimates the fee without a recipient, but sends only with the fee for the actual one', async () => {
  // Replaces the real operation, so the test sees what the page hands over and nothing is signed
  // or sent.
  const run = vi.spyOn(operations, 'runOperation').mockResolvedValue({ status: 'stopped', done: 0 });
  const user = await open();
  // 21 gwei for each of the 21,000 units of gas of a transfer to the own address: 0.000441, with "₃" for three zeros.
  await screen.findByText('0.0₃441 ETH');
  await user.type(screen.getByRole('textbox', { name: 'Amount' }), '0.5');
  const address = screen.getByRole('textbox', { name: 'Address' });
  // The amount is already valid here, so the rejected address is what keeps the button disabled.
  await user.type(address, rejectedAddress);
  await screen.findByRole('alert');
  expect(isSendDisabled()).toBe(true);
  await user.clear(address);
  await user.type(address, recipient);
  await waitFor(() => expect(isSendDisabled()).toBe(false));
  await user.click(screen.getByRole('button', { name: 'Send' }));
  // 0.5 ETH with 18 decimals is a 5 followed by 17 zeros. The fee must be the one for the actual
  // recipient, 30,000 × 21 gwei = 0.00063 ETH, and no longer the first estimate of 0.000441.
  expect(run).toHaveBeenCalledExactlyOnceWith(
    'send',
    expect.objectContaining({
      to_address: recipient,
      amount: `5${'0'.repeat(17)}`,
      // 21 gwei for each of the 30,000 units of gas of this transfer.
      fees: expect.objectContaining({ gas_limit: '30000', fee: '0.00063' }),
    }),
    { warnings: [] },
  );
});

test('an amount that was typed for one token does not return for another', async () => {
  const user = await open();
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), '0.5');
  // Saves the typed amount before the page is removed. Otherwise the empty field below could
  // merely mean that no draft had been stored.
  saveFieldDrafts();
  cleanup();
  const otherToken = { ...currentCoin, token_address: `0x${'5'.repeat(40)}`, symbol: 'FROG' };
  await openPageForTests({ Home: () => 'Home', WalletWithdrawPage }, 'WalletWithdrawPage', {
    currentCoin: otherToken,
  });
  expect(await screen.findByRole('textbox', { name: 'Amount' })).toHaveProperty('value', '');
});

test('keeps the amount while it is being sent, although the balance has already decreased', async () => {
  const user = await open();
  await screen.findByText('0.0₃441 ETH');
  await user.click(screen.getByText('All'));
  // The balance of 2 minus the fee.
  const amountField = (await screen.findByDisplayValue(/^1\.99/)) as HTMLInputElement;
  const { value } = amountField;
  // Stands for a running operation, by setting the same lock that the page observes.
  act(() => setBusy(operationLockKey, true));
  balance = { balance: '0.25' };
  await act(() => refreshWallet());
  // The new balance must be visible before the amount is compared, or the check could pass simply
  // because the refresh had not arrived yet.
  await screen.findByText('0.25');
  expect(amountField.value).toBe(value);
  act(() => setBusy(operationLockKey, false));
  // Once the lock is released, the amount follows the balance again: 0.25 − 0.000441 = 0.249559.
  await waitFor(() => expect(amountField.value).toMatch(/^0\.24/));
});

test('allows to send an amount again that an unanswered transaction may have used', async () => {
  const transfer = { token: currentCoin, to_address: recipient, amount: `3${'0'.repeat(18)}` };
  // The key is made from token, recipient and amount, so only the same three values entered in the
  // form match the unanswered attempt.
  const resolveRequest = await simulateLostResponse(operationLockKey, sendDedupeKeyOf(transfer));
  const user = await open();
  await screen.findByText('0.0₃441 ETH');
  await user.type(screen.getByRole('textbox', { name: 'Address' }), recipient);
  // More than the balance of 2, which would usually be an error.
  await user.type(screen.getByRole('textbox', { name: 'Amount' }), '3');
  await waitFor(() => expect(isSendDisabled()).toBe(false));
  // With the earlier attempt resolved, the exception ends, and 3 ETH exceed the balance of 2 like
  // any other amount.
  await act(resolveRequest);
  await waitFor(() => expect(isSendDisabled()).toBe(true));
});

test.each([
  ['Address', 'Amount'],
  ['Amount', 'Address'],
])('ignores a predicted failure while an earlier attempt is unanswered: %s, then %s', async (...order) => {
  // The transfer matches the unanswered attempt only when both fields are filled. Either field can
  // be the last one, so both orders are tested.
  const amountInUnits = `3${'0'.repeat(18)}`;
  vi.spyOn(Network, 'post').mockImplementation(({ data }) => {
    // 40010900: the transfer would fail in the contract.
    const { amount } = (data ?? {}) as { amount?: string };
    // Fails for exactly the amount of the attempt. Other estimates succeed, including the first
    // one, which shows 30,000 × 21 gwei = 0.00063 ETH before anything is typed.
    return (
      amount === amountInUnits ? throwError(() => ({ code: 40010900 })) : of({ gas_limit: '30000' })
    ) as never;
  });
  const resolveRequest = await simulateLostResponse(
    operationLockKey,
    sendDedupeKeyOf({ token: currentCoin, to_address: recipient, amount: amountInUnits }),
  );
  const user = await open();
  await screen.findByText('0.0₃63 ETH');
  const texts: Record<string, string> = { Address: recipient, Amount: '3' };
  for (const name of order) await user.type(screen.getByRole('textbox', { name }), texts[name] ?? '');
  await waitFor(() => expect(isSendDisabled()).toBe(false));
  expect(screen.queryByText(/would refuse/)).toBeNull();
  // The same failure must appear now: it was held back while the attempt was unanswered, not lost.
  await act(resolveRequest);
  await screen.findByText(/would refuse/);
});

test('warns of a pending transaction only until it has ended', async () => {
  // The fake clock also advances with real time, as the waiting helpers would otherwise stall. The
  // 12 seconds below can still be skipped at once.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  onTestFinished(() => void vi.useRealTimers());
  const run = vi.spyOn(operations, 'runOperation').mockResolvedValue({ status: 'stopped', done: 0 });
  let status = 'pending';
  // Keeps the general mock before it is replaced, so that requests other than the history still
  // get their usual answers.
  const get = vi.mocked(Network.get).getMockImplementation();
  vi.mocked(Network.get).mockImplementation((options) =>
    options.url.endsWith('/history')
      ? (of({ history: [{ tx_id: '1', tx_type: 'approve', status }] }) as never)
      : (get?.(options) as never),
  );
  const user = await open();
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), '0.5');
  await user.type(screen.getByRole('textbox', { name: 'Address' }), recipient);
  await waitFor(() => expect(isSendDisabled()).toBe(false));
  await user.click(screen.getByRole('button', { name: 'Send' }));
  // Closing the sheet is not a consent, so the operation must not have run.
  await user.click(await screen.findByRole('button', { name: /close/i }));
  expect(run).not.toHaveBeenCalled();
  act(discardSheets);
  status = 'success';
  // The time between two blocks.
  await act(() => vi.advanceTimersByTimeAsync(12_000));
  await waitFor(() => expect(isSendDisabled()).toBe(false));
  // No sheet is expected this time: the poll has seen the status `success`, and one press is
  // enough to run the operation.
  await user.click(screen.getByRole('button', { name: 'Send' }));
  expect(run).toHaveBeenCalledOnce();
});

test('warns of an address that imitates an earlier sender, also after many transfers from it, and without the history', async () => {
  // Both addresses have 40 digits after `0x` and share the first three and the last four, the
  // parts that a shortened address would typically show.
  const earlierSender = `0xabc${'5'.repeat(33)}c0de`;
  const imitation = `0xabc${'6'.repeat(33)}c0de`;
  // A higher `i` gives an older transfer, so index 20 on the next page continues the order of the
  // 20 transfers on the latest one.
  const received = (from_address: string, i = 0) => ({
    tx_id: from_address + i,
    create_time: 1_700_000_000_000 - i,
    transfer_in: { amount: '0.01', token: {}, from_address },
  });
  // The imitation's transfers fill the latest page of the history, so the earlier sender is only on the next one.
  const latestPage = { history: Array.from({ length: 20 }, (_, i) => received(imitation, i)), next: '2' };
  const nextPage = { history: [received(earlierSender, 20)] };
  let isHistoryDown = false;
  const get = vi.mocked(Network.get).getMockImplementation();
  vi.mocked(Network.get).mockImplementation((options) => {
    if (!options.url.endsWith('/history')) return get?.(options) as never;
    if (isHistoryDown) return throwError(() => ({ code: 1 })) as never;
    const { cursor } = options.data as { cursor?: string };
    return of(cursor ? nextPage : latestPage) as never;
  });
  // Starts again with a new page and the given user, so what is still known afterwards must come
  // from storage that outlives the page.
  const enterImitation = async (userId: string) => {
    cleanup();
    signInForTests('http://127.0.0.1:9', { getUserId: () => of(userId), getUserSecret: () => of(userId) });
    const user = await open();
    await user.type(await screen.findByRole('textbox', { name: 'Address' }), imitation);
  };
  await enterImitation('1');
  expect(await screen.findByText(/Careful: this is not 0xabc5/i)).toBeTruthy();
  // The history now fails. The same user must still get the specific warning, which names the
  // earlier sender.
  isHistoryDown = true;
  await enterImitation('1');
  expect(await screen.findByText(/Careful: this is not 0xabc5/i)).toBeTruthy();
  // The stored addresses belong to the other user.
  await enterImitation('2');
  expect(await screen.findByText(/Compare all its characters/)).toBeTruthy();
});

test('shows no balance of the previous user', async () => {
  balance = undefined;
  await open();
  // Waits for the label beside the balance, so the absence of 777 is checked on a rendered form
  // and not on an empty page.
  await screen.findByText('Available');
  expect(document.body.textContent).not.toContain('777');
});

test('reports that the exchange no longer accepts the coin', async () => {
  // The exchange answers with an empty list of coins, while the fee estimate still works, so the
  // missing coin is the reason for the message.
  vi.spyOn(Network, 'post').mockImplementation(
    ({ url }) => of(url.includes('get_coins') ? [] : { gas_limit: '30000' }) as never,
  );
  await open(true);
  expect(await screen.findByText("This can't be moved to your exchange account right now.")).toBeTruthy();
});

// Balances can lack the decimals, which the token's own record has.
test('loads missing decimals before the token is sent', async () => {
  const token_address = `0x${'4'.repeat(40)}`;
  const get = vi.mocked(Network.get).getMockImplementation();
  vi.mocked(Network.get).mockImplementation((options) =>
    options.url.endsWith('token_info')
      ? (of({ symbol: 'FROG', decimals: 6 }) as never)
      : (get?.(options) as never),
  );
  // The coin is passed without `decimals`, so the page first has to load them from `token_info`,
  // which answers 6.
  await openPageForTests({ Home: () => 'Home', WalletWithdrawPage }, 'WalletWithdrawPage', {
    currentCoin: toBalance({ token_address, symbol: 'FROG' }),
  });
  // Address and amount. Without decimals, no amount can be entered.
  expect(await screen.findAllByRole('textbox')).toHaveLength(2);
});
