import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { friendPhone, friendSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { codeFor, signIn } from './signIn';

const openApp = setUpApp();

const enterCodes = async (page: Page) => {
  await page.getByRole('button', { name: 'Send code' }).click();
  await page.getByRole('textbox', { name: 'SMS code' }).fill(await codeFor(page, friendPhone));
  await page.getByRole('textbox', { name: 'E-mail code' }).fill(await codeFor(page, friendSignIn.account));
  await page.getByRole('button', { name: 'Confirm' }).click();
};

/** Returns everything that the browser stores, and the whole page including hidden parts. */
const readAll = async (page: Page): Promise<string> => {
  const storage = await page.context().storageState({ indexedDB: true });
  const pageTexts = await page.evaluate(() => [
    document.documentElement.outerHTML,
    ...[...document.querySelectorAll('input')].map(({ value }) => value),
    JSON.stringify([{ ...sessionStorage }, history.state]),
    location.href,
  ]);
  return [JSON.stringify(storage), ...pageTexts].join('\n');
};

test('card secrets exist only on the page that displays them, and are gone after leaving it', () =>
  openApp(
    async ({ page }) => {
      /** Card number, PIN token and voucher code from the server's responses. */
      const secrets = new Map<string, string>();
      const outgoingTexts: string[] = [];
      page.on('console', (message) => outgoingTexts.push(message.text()));
      page.on('request', (request) => {
        // Only the frame with the card issuer's page may send the PIN token.
        if (request.frame() === page.mainFrame())
          outgoingTexts.push(`${request.url()} ${request.postData() ?? ''}`);
      });
      page.on('response', async (response) => {
        if (!/\/(detail|pin_iframe|redeem_detail)(\?|$)/.test(response.url()) || !response.ok()) return;
        const reply = JSON.parse(await response.text().catch(() => '{}'));
        const { card_number, url, redeem_code } = reply.data ?? reply;
        if (card_number) secrets.set('number', card_number);
        if (redeem_code) secrets.set('code', redeem_code);
        // A voucher code can have a `url`, too, which contains no PIN token.
        else if (url) secrets.set('pin', new URL(url).searchParams.get('pin_token') ?? '');
      });
      const expectGoneAfterLeaving = async (name: string, isShown: () => Promise<unknown>) => {
        await isShown();
        // The page can display a response before this process has read it.
        await expect.poll(() => secrets.get(name)).toBeTruthy();
        const secret = secrets.get(name) ?? '';
        const isFound = async () => {
          const all = await readAll(page);
          // Card numbers are displayed in groups of four digits.
          return [secret, secret.replace(/(\d{4})(?=\d)/g, '$1 ')].some((form) => all.includes(form));
        };
        expect(await isFound()).toBe(true);
        await page.goBack();
        await expect.poll(isFound).toBe(false);
        // Error reports are sent some seconds later.
        await page.waitForTimeout(3500);
        expect(outgoingTexts.filter((text) => text.includes(secret))).toEqual([]);
      };

      // This account owns a VIP card, which the lounge pass requires.
      await signIn(page, friendSignIn);
      await page.goto('/earn?screen=CARD');
      await page.getByRole('button', { name: 'Details', exact: true }).click();
      await enterCodes(page);
      await expectGoneAfterLeaving('number', () => page.getByText('Security code').waitFor());

      await page.getByRole('button', { name: 'Manage' }).click();
      await page
        .getByRole('button', { name: 'PIN' })
        .or(page.getByRole('link', { name: 'PIN' }))
        .click();
      await page.getByRole('button', { name: 'Choose the PIN' }).click();
      await enterCodes(page);
      await expectGoneAfterLeaving('pin', () => page.frameLocator('iframe').getByLabel('New PIN').waitFor());

      await page.goto('/earn?screen=CARD');
      await page.getByText('Lounges').click();
      await page.getByRole('link', { name: 'Details' }).click();
      await page.getByRole('button', { name: 'Redeem' }).click();
      await page.getByRole('dialog').getByRole('button', { name: 'Redeem' }).click();
      // Buttons ignore taps for a moment after they have sent something.
      await page.locator('[role=button]:not([aria-busy=true])', { hasText: 'Show the code' }).click();
      await enterCodes(page);
      await expectGoneAfterLeaving('code', () =>
        page.getByRole('button', { name: 'Copy the code' }).waitFor(),
      );

      // After a sign-out, nothing of the user's cards is left, such as the cardholder's name and the shop of a payment.
      const hasCardData = async () => /FRIEND OF DEMO|Silver Fern Spa/.test(await readAll(page));
      await page.goto('/earn?screen=CARD');
      await page.getByText('Silver Fern Spa').waitFor();
      expect(await hasCardData()).toBe(true);
      await page.goto('/UserCenterPage');
      await page.getByRole('button', { name: 'Sign out' }).click();
      await page.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click();
      await page.getByRole('button', { name: 'Sign in' }).waitFor();
      await expect.poll(hasCardData).toBe(false);
    },
    { path: '/PreSignInPage' },
  ));
