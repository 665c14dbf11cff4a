/*
 * Runs two browser tests of accounts against the sandbox. The first carries one new user through
 * registration, sign-out and a second sign-in, so its steps build on each other: the password set
 * at the start is the one that must work at the end. The second signs in the demo user and signs
 * out from the user page after a detour. Both get their e-mail codes through `enterCode`, which
 * must follow the step that requests a code.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { codeFor, waitForHome } from './signIn';

const openApp = setUpApp();
const account = 'ann@example.com';
const password = 'Sandbox2026';

/**
 * The code is fetched before the field is looked up, as `fill` only runs once its argument is
 * there. The button is a parameter because registration says "Continue" and signing in says
 * "Confirm".
 */
const enterCode = async (page: Page, receiver: string, button: string) => {
  await page.getByRole('textbox', { name: 'E-mail code' }).fill(await codeFor(page, receiver));
  await page.getByRole('button', { name: button }).click();
};

test('a new user signs up, signs out, and can sign in again only with the right password', () =>
  openApp(
    async ({ page, sandbox }) => {
      await page.getByRole('button', { name: 'Continue with e-mail' }).click();
      await page.getByRole('textbox', { name: 'E-mail address' }).fill(account);
      await page.getByRole('button', { name: 'Send code' }).click();
      await enterCode(page, account, 'Continue');
      await page.getByRole('textbox', { name: 'New password' }).fill(password);
      await page.getByRole('button', { name: 'Create account' }).click();
      // New users continue with the verification of their identity.
      await page.waitForURL('**/KYC_LEVEL_ONE_APPLY**');

      // Pages of one context share cookies and storage, so this tab is signed in as well. Waiting
      // for its device entry proves that before the sign-out; otherwise the message expected later
      // could have been there from the start.
      const otherTab = await page.context().newPage();
      await otherTab.goto('/SignedDevicesPage');
      await otherTab.getByRole('button', { name: /^Browser/ }).waitFor();

      // Signs out this browser, and with it the other tab.
      await page.goto('/SignedDevicesPage');
      await page.getByRole('button', { name: /^Browser/ }).click();
      await page.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click();
      await waitForHome(page);
      // The tab isn't reloaded: it has to notice the sign-out by itself.
      await otherTab.getByText('Sign in to see this page.').waitFor();
      // The browser keeps nothing that identifies the user.
      const storedText = await page.evaluate(() => JSON.stringify(localStorage));
      expect(storedText).not.toContain(account);
      await otherTab.close();

      // The next code can be sent after a minute.
      sandbox.clock.shift(61_000);
      await page.goto('/PreSignInPage');
      // The button now has a badge, too: "Last used".
      await page.getByRole('button', { name: /Continue with e-mail/ }).click();
      await page.getByRole('textbox', { name: 'E-mail address' }).fill(account);
      const field = page.getByRole('textbox', { name: 'Password' });
      await field.fill('Wrong2026');
      await field.press('Enter');
      await page.getByText(/password is wrong/).waitFor();
      // `fill` replaces the wrong password instead of adding to it.
      await field.fill(password);
      await field.press('Enter');
      await enterCode(page, account, 'Confirm');
      await waitForHome(page);
    },
    { path: '/PreSignUpPage' },
  ));

test('signing out works after a visit to the page of signed-in devices', () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('button', { name: /Continue with e-mail/ }).click();
      await page.getByRole('textbox', { name: 'E-mail address' }).fill(demoSignIn.account);
      const field = page.getByRole('textbox', { name: 'Password' });
      await field.fill(demoSignIn.password);
      await field.press('Enter');
      await enterCode(page, demoSignIn.account, 'Confirm');
      await waitForHome(page);

      await page.goto('/UserCenterPage');
      await page.getByRole('button', { name: /^Signed-in devices/ }).click();
      // Makes sure that the list has loaded before the test leaves the page.
      await page.getByRole('button', { name: /^Browser/ }).waitFor();
      await page.getByRole('button', { name: 'Back' }).click();
      await page.getByRole('button', { name: 'Sign out' }).click();
      // Limited to the dialog, as the button that opened it has the same name.
      await page.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click();
      await page.getByRole('button', { name: 'Sign in' }).waitFor();
    },
    { path: '/PreSignInPage' },
  ));
