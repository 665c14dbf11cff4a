import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { friendId, friendPhone, friendSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { codeFor, signIn } from './signIn';

const openApp = setUpApp();
// Unlike the demo account, this one meets all requirements for withdrawals.
const { account } = friendSignIn;
const address = 'TNXd4YC1QahapTWMfq3CdWshtXC7in5kKT';

/** Confirms the withdrawal sheet and enters the codes, but doesn't submit them yet. */
const confirmAndEnterCodes = async (page: Page) => {
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Withdraw / })
    .click();
  await page.getByRole('button', { name: 'Send code' }).click();
  await page.getByRole('textbox', { name: 'SMS code' }).fill(await codeFor(page, friendPhone));
  await page.getByRole('textbox', { name: 'E-mail code' }).fill(await codeFor(page, account));
};

test('shows a deposit in the history, and pays a withdrawal once after a lost response', () =>
  openApp(
    async ({ page, sandbox }) => {
      await signIn(page, friendSignIn);

      await page.request.post('/sandbox/wallet/deposit', {
        data: { account, code: 'USDT_TRC20', amount: '250.000001' },
      });
      // Long enough for the chain to confirm the deposit.
      sandbox.clock.shift(600_000);
      await page.goto('/dwHistory');
      await page.getByText('+250.000001 USDT').waitFor();

      await page.goto('/withdraw');
      // 1,500 from the demo data and the deposit of 250.
      await page.getByText('1,750.00 USDT').waitFor();
      await page.getByRole('textbox', { name: 'Address' }).fill(address);
      await page.getByRole('textbox', { name: 'Amount' }).fill('60.5');
      // The second click must not send another withdrawal.
      await page.getByRole('button', { name: 'Withdraw 60.50 USDT' }).dblclick();
      await confirmAndEnterCodes(page);
      // The server accepts the withdrawal, but its response is lost, and the records that would prove it fail to load.
      sandbox.faults.add({ path: '/walletApiHost/withdraw/', kind: 'lostResponse', times: 1 });
      sandbox.faults.add({ path: '/walletApiHost/transactions', kind: 'serverError' });
      await page.getByRole('button', { name: 'Confirm' }).click();
      await page.getByText('It may have been sent').waitFor();
      sandbox.faults.clear();

      await page.getByRole('button', { name: 'See the history' }).click();
      await page.getByText('-60.50 USDT').waitFor();
      for (const step of ['Checked', 'Sent', 'On its way'])
        await page.getByText(step, { exact: true }).waitFor();
      expect(await page.getByText('-60.50 USDT').count()).toBe(1);
      await page.goto('/withdraw');
      await page.getByText('1,689.50 USDT').waitFor();
    },
    { path: '/PreSignInPage' },
  ));

test('makes a transfer once after a lost response, and returns the exact amount of a cancelled withdrawal', () =>
  openApp(
    async ({ page, sandbox }) => {
      await signIn(page, friendSignIn);
      await page.goto('/FutureAccountCoinTransfer');
      const available = page.getByText(/^Available: \d/);
      const readAvailable = async () => Number((await available.textContent())?.replace(/[^\d.]/g, ''));
      // Pages round balances down to cents. The ledger counts in units of 10⁻¹⁸.
      const readExactBalance = () =>
        Number(sandbox.exchange().ledger.balance(`${friendId}/spot`, 'USDT')) / 1e18;
      await available.waitFor();
      const before = readExactBalance();
      const expectReducedBalance = async () => {
        await expect.poll(readExactBalance).toBeCloseTo(before - 12.345678, 6);
        await expect.poll(readAvailable).toBeCloseTo(before - 12.345678, 1);
      };
      const amount = page.getByRole('textbox', { name: 'Amount' });
      await amount.fill('1.2.3');
      await page.getByText('Write it like 1234.5').waitFor();
      await amount.fill('12.345678');
      // The server makes the transfer, but its response is lost, and the records fail to load.
      sandbox.faults.add({ path: '/balanceApiHost/transfer/', kind: 'lostResponse', times: 1 });
      sandbox.faults.add({ path: '/walletApiHost/transfer_records', kind: 'serverError' });
      const transfer = page.getByRole('button', { name: 'Transfer 12.345678 USDT' });
      await transfer.dblclick();
      await page.getByRole('dialog').getByText('No answer arrived.').waitFor();
      await page.getByRole('button', { name: 'OK', exact: true }).click();
      sandbox.faults.clear();
      await amount.fill('12.345678');
      await transfer.click();
      await page.getByText('Your earlier request was received. Nothing new was sent.').waitFor();
      await expectReducedBalance();

      await page.goto('/withdraw');
      await page.getByRole('textbox', { name: 'Address' }).fill(address);
      await page.getByRole('textbox', { name: 'Amount' }).fill('80');
      await page.getByRole('button', { name: 'Withdraw 80 USDT' }).click();
      await confirmAndEnterCodes(page);
      // `true` freezes the clock. Otherwise, the exchange would already process the withdrawal.
      sandbox.clock.set(sandbox.clock.now(), true);
      await page.getByRole('button', { name: 'Confirm' }).click();
      await page.getByRole('button', { name: 'See the history' }).click();
      await page.getByRole('button', { name: /^Cancel,/ }).click();
      await page.getByRole('button', { name: 'Cancel it' }).click();
      await page.getByText('Cancelled').first().waitFor();
      sandbox.clock.set(sandbox.clock.now(), false);
      await page.goto('/FutureAccountCoinTransfer');
      await expectReducedBalance();
    },
    { path: '/PreSignInPage' },
  ));
