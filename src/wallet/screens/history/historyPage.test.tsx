/*
 * Tests the history page against a local sandbox that plays the exchange. One sandbox and one
 * signed-in account serve the whole file, so what a test changes there, such as a cancelled
 * withdrawal, remains for the next. Tests that set faults or altered responses therefore restore
 * them at their end. Most open the real page and find rows by the texts and button names that a
 * user would get.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { AccountRiskLevel } from '@/account/state/accountInfo';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { queries } from '@/network/query/queries';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { toTransaction } from '@/wallet/history/transaction';
import { saveReceiver } from '@/wallet/withdrawal/receivers';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import DWHistoryPage from './DWHistoryPage';
import { OrderItemView } from './OrderItemView';

/**
 * Assigned before the first test, and shared by all of them.
 */
let sandbox: Sandbox;
// The sandbox has to run first, because signing in needs its `origin`.
beforeAll(async () => {
  sandbox = await startSandbox();
  // Stops the sandbox's clock, so that the demo account's withdrawal of 100 USDT stays pending.
  sandbox.clock.set(sandbox.clock.now(), true);
  // With a higher risk, deposits and withdrawals would require a higher level of verification.
  signInForTests(sandbox.origin, signedIn, { riskLevel: AccountRiskLevel.low });
});
afterAll(() => sandbox.close());

test('keeps the list after a failed refresh, and cancels a withdrawal', async () => {
  const user = await openPageForTests({ Home: () => 'Home', dwHistory: DWHistoryPage }, 'dwHistory', {
    type: 'withdraw',
  });
  // Waits for the first load. The checks that follow can then query without waiting.
  expect(await screen.findByText('-100 USDT')).toBeTruthy();
  // The exchange waits for more USDT, which is no check. Shown as status and as step.
  expect(screen.getAllByText('Being processed')).toHaveLength(2);
  expect(screen.queryByText('Being checked')).toBeNull();
  // Makes requests for transactions fail until the faults are deleted below, so that the refresh
  // has an error to report.
  await fetch(`${sandbox.origin}/sandbox/faults`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ path: '/walletApiHost/transactions', kind: 'errorCode', code: 7 }),
  });
  await user.click(screen.getByRole('button', { name: 'Refresh' }));
  expect((await screen.findByRole('alert')).textContent).toContain('could not be refreshed');
  // The alert has to appear in addition to the loaded rows, not instead of them.
  expect(screen.getByText('-100 USDT')).toBeTruthy();

  // Must come before the cancellation, as the list would otherwise still fail to load the new
  // status.
  await fetch(`${sandbox.origin}/sandbox/faults`, { method: 'DELETE' });
  // The comma in the pattern separates the button in the row from "Cancel it", which confirms the
  // question.
  await user.click(screen.getByRole('button', { name: /^Cancel,/ }));
  await user.click(await screen.findByRole('button', { name: 'Cancel it' }));
  expect(await screen.findByText('Cancelled')).toBeTruthy();
  // The button can disappear later than the new status appears, so its absence is awaited.
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Cancel,/ })).toBeNull());
});

// Both withdrawals are of 25 USDT and differ in their chain. The one on ERC20 was rejected because
// of its address, so "More" is missing there.
test('offers the address of a withdrawal again, unless it was rejected for this address', async () => {
  const user = await openPageForTests({ Home: () => 'Home', dwHistory: DWHistoryPage }, 'dwHistory', {
    type: 'withdraw',
  });
  // Waits for the title "Status", which shows that the sheet is open. Without this, a check for a
  // missing button could pass too early.
  const openDetails = async (record: RegExp) => {
    await user.click(await screen.findByRole('button', { name: record }));
    await screen.findByText('Status');
  };
  // With the `s` flag, the dot also matches line breaks between the amount and the chain in the
  // name of the button.
  await openDetails(/^-25 USDT.*ERC20/s);
  expect(screen.queryByRole('button', { name: 'More' })).toBeNull();
  // Closes the details before the next record is opened, as "More" is searched on the whole
  // screen. `act` lets React finish the update first.
  act(discardSheets);
  await openDetails(/^-25 USDT.*TRC20/s);
  expect(screen.getByRole('button', { name: 'More' })).toBeTruthy();
  act(discardSheets);
});

// Renders the row alone and without `coin`, as the page does before the coins are there.
// "USDT_TRC20" has to be shortened to "USDT".
test('names a coin without its chain until the list of coins has loaded', () => {
  const record = toTransaction({ type: 'deposit', currency: 'USDT_TRC20', amount: '60', status: 'CHECKING' });
  render(<OrderItemView record={record} />);
  expect(screen.getByText('+60 USDT')).toBeTruthy();
});

test('names the user to whom coins were sent, instead of the address', async () => {
  // Read straight from the API, only to learn the id under which the receiver has to be saved.
  const [latest] = await firstValueFrom(new AssetAPIImpl().fetchDepositWithdrawHistoryV2('', 'withdraw', 0));
  // Saved before the page opens, so that the name is there when the records are read.
  await saveReceiver(latest?.id ?? '', { uid: '5', nickname: 'Ann' });
  const user = await openPageForTests({ Home: () => 'Home', dwHistory: DWHistoryPage }, 'dwHistory', {
    type: 'withdraw',
  });
  await user.click(await screen.findByRole('button', { name: /Ann \(5\)/ }));
  const details = await screen.findByRole('dialog', { name: 'Send to another user' });
  // `textContent` joins title and value without a space: "Receiver" and "Ann (5)".
  expect(details.textContent).toContain('ReceiverAnn (5)');
  expect(details.textContent).not.toContain('Address');
  act(discardSheets);
});

test('asks for the missing name of a deposit, which is then credited', async () => {
  const user = await openPageForTests({ Home: () => 'Home', dwHistory: DWHistoryPage }, 'dwHistory');
  await user.click(await screen.findByRole('button', { name: 'Enter your name' }));
  await user.type(await screen.findByRole('textbox', { name: 'First name' }), 'Ann');
  await user.type(screen.getByRole('textbox', { name: 'Last name' }), 'Lee');
  await user.click(screen.getByRole('button', { name: 'Save' }));
  // The status goes away only after the saved name has been sent and the record updated, so this
  // waits.
  await waitFor(() => expect(screen.queryByText('Waiting for details')).toBeNull());
});

test('lists rewards among the deposits only', async () => {
  // Without a type, the page opens with the deposits.
  const user = await openPageForTests({ Home: () => 'Home', dwHistory: DWHistoryPage }, 'dwHistory');
  // At least one reward has to be seen here, or its absence among the withdrawals would prove
  // nothing.
  expect((await screen.findAllByText(/^Reward · /)).length).toBeGreaterThan(0);
  await user.click(screen.getByText('Withdrawals'));
  // A finished withdrawal of the demo account.
  await screen.findByText('-400 USDT');
  // Checked only after a withdrawal has appeared, since a list that is still loading has no
  // rewards either.
  expect(screen.queryByText(/^Reward · /)).toBeNull();
});

test('shows no 0 for a reward with an unknown amount', async () => {
  // The sandbox omits all amounts.
  await sandbox.simulate('responses', { kind: 'missingNumbers' });
  // Removes the rewards that the test before has loaded.
  await queries.drop(['wallet', 'rewards']);
  await openPageForTests({ Home: () => 'Home', dwHistory: DWHistoryPage }, 'dwHistory');
  // Makes sure that rewards are listed at all, as the next check would also pass on an empty list.
  expect((await screen.findAllByText(/^Reward · /)).length).toBeGreaterThan(0);
  // The space after the 0 limits the pattern to a plain zero: it matches "+0 USDT" but not "+0.5
  // USDT".
  expect(screen.queryByText(/^\+0 /)).toBeNull();
  // Restores the usual responses.
  await sandbox.simulate('responses', { kind: 'unchanged' });
});
