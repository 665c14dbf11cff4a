import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { friendPhone, friendSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { codeFor, signIn } from './signIn';

const openApp = setUpApp();
const account = 'ann@example.com';

/** Waits for the current balance: after a start, the page shows the stored one first. */
const waitForAvailable = async (page: Page, amount: string) => {
  await page.goto('/RedPacketCreation');
  await page.getByText(`Available: ${amount}`, { exact: true }).waitFor();
};

const signUp = async (page: Page) => {
  await page.getByRole('button', { name: 'Continue with e-mail' }).click();
  await page.getByRole('textbox', { name: 'E-mail address' }).fill(account);
  await page.getByRole('button', { name: 'Send code' }).click();
  await page.getByRole('textbox', { name: 'E-mail code' }).fill(await codeFor(page, account));
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('textbox', { name: 'New password' }).fill('Sandbox2026');
  await page.getByRole('button', { name: 'Create account' }).click();
  // New users continue with the verification of their identity.
  await page.waitForURL('**/KYC_LEVEL_ONE_APPLY**');
  await page.getByRole('button', { name: 'Back' }).first().click();
};

const openPacket = (page: Page) => page.getByRole('button', { name: 'Open', exact: true }).click();

test('sends a red packet once after a lost response, and a guest signs up from its link to open it', async () => {
  let code = '';
  await openApp(
    async ({ page, sandbox }) => {
      await signIn(page, friendSignIn);
      // Balance of this user in the sandbox's demo data.
      await waitForAvailable(page, '1,500.00 USDT');
      await page.getByRole('textbox', { name: 'Number of shares' }).fill('5');
      await page.getByRole('textbox', { name: 'Amount in all' }).fill('50');
      // Even a double click opens only one confirmation.
      await page.getByRole('button', { name: 'Send 50 USDT' }).dblclick();
      await page.getByRole('button', { name: 'Send it' }).click();
      // The first of two such buttons sends the SMS code. The e-mail code is sent automatically, a moment later.
      await page.getByRole('button', { name: 'Send code' }).first().click();
      await page.getByRole('textbox', { name: 'SMS code' }).fill(await codeFor(page, friendPhone));
      await page
        .getByRole('textbox', { name: 'E-mail code' })
        .fill(await codeFor(page, friendSignIn.account));
      // The server sends the packet, but its response is lost. The app can't check the list of packets either. The form may reload
      // its limit first, whose path begins in the same way.
      sandbox.faults.add({ path: '/walletApiHost/red_packet/send', kind: 'lostResponse' });
      sandbox.faults.add({ path: '/walletApiHost/red_packet/records', kind: 'serverError' });
      await page.getByRole('button', { name: 'Confirm' }).click();
      await page.getByText('It may have been sent').waitFor();
      sandbox.faults.clear();
      await page.getByRole('button', { name: 'My red packets' }).click();
      code = (await page.getByRole('button', { name: /^Copy the code/ }).textContent()) ?? '';
      await waitForAvailable(page, '1,450.00 USDT');
    },
    { path: '/PreSignInPage' },
  );

  await openApp(
    async ({ page }) => {
      // Names are followed by an invisible character that ends their writing direction.
      await page.getByText(/Friend.? sent you a red packet/).waitFor();
      // The code is enough to take a share, so it must not stay in the address.
      expect(page.url()).not.toContain(code);
      await openPacket(page);
      await signUp(page);
      await openPacket(page);
      await page.getByText('It went to your spot account').waitFor();
    },
    { path: `/?page=RedPacket&gift_box_token=${code}` },
  );
});
