import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { friendPhone, friendSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { codeFor, signIn } from './signIn';

const openApp = setUpApp();

const prove = async (page: Page) => {
  await page.getByRole('button', { name: 'Send code' }).click();
  await page.getByRole('textbox', { name: 'SMS code' }).fill(await codeFor(page, friendPhone));
  await page.getByRole('textbox', { name: 'E-mail code' }).fill(await codeFor(page, friendSignIn.account));
  await page.getByRole('button', { name: 'Confirm' }).click();
};

/** All that the browser keeps, and all that stands on the page, seen or not. */
const readAll = async (page: Page): Promise<string> => {
  const kept = await page.context().storageState({ indexedDB: true });
  const shown = await page.evaluate(() => [
    document.documentElement.outerHTML,
    ...[...document.querySelectorAll('input')].map(({ value }) => value),
    JSON.stringify([{ ...sessionStorage }, history.state]),
    location.href,
  ]);
  return [JSON.stringify(kept), ...shown].join('\n');
};

test('what a thief could use is on the page in front, and nowhere else', () =>
  openApp(
    async ({ page }) => {
      // By the names under which the service tells them.
      const secrets = new Map<string, string>();
      const told: string[] = [];
      page.on('console', (message) => told.push(message.text()));
      page.on('request', (request) => {
        // The frame of the issuer's page is the one place where its address belongs.
        if (request.frame() === page.mainFrame()) told.push(`${request.url()} ${request.postData() ?? ''}`);
      });
      page.on('response', async (response) => {
        if (!/\/(detail|pin_iframe|redeem_detail)(\?|$)/.test(response.url()) || !response.ok()) return;
        const reply = JSON.parse(await response.text().catch(() => '{}'));
        const { card_number, url, redeem_code } = reply.data ?? reply;
        if (card_number) secrets.set('number', card_number);
        if (redeem_code) secrets.set('code', redeem_code);
        else if (url) secrets.set('pin', new URL(url).searchParams.get('pin_token') ?? '');
      });
      const leave = async (name: string, isShown: () => Promise<unknown>) => {
        await isShown();
        // The page can show an answer before this process has read it.
        await expect.poll(() => secrets.get(name)).toBeTruthy();
        const secret = secrets.get(name) ?? '';
        const isThere = async () => {
          const all = await readAll(page);
          return [secret, secret.replace(/(\d{4})(?=\d)/g, '$1 ')].some((form) => all.includes(form));
        };
        expect(await isThere()).toBe(true);
        await page.goBack();
        await expect.poll(isThere).toBe(false);
        // Reports travel some seconds later.
        await page.waitForTimeout(3500);
        expect(told.filter((text) => text.includes(secret))).toEqual([]);
      };

      await signIn(page, friendSignIn);
      await page.goto('/earn?screen=CARD');
      await page.getByRole('button', { name: 'Details', exact: true }).click();
      await prove(page);
      await leave('number', () => page.getByText('Security code').waitFor());

      await page.getByRole('button', { name: 'Manage' }).click();
      await page
        .getByRole('button', { name: 'PIN' })
        .or(page.getByRole('link', { name: 'PIN' }))
        .click();
      await page.getByRole('button', { name: 'Choose the PIN' }).click();
      await prove(page);
      await leave('pin', () => page.frameLocator('iframe').getByLabel('New PIN').waitFor());

      await page.goto('/earn?screen=CARD');
      await page.getByText('Lounges').click();
      await page.getByRole('link', { name: 'Details' }).click();
      await page.getByRole('button', { name: 'Redeem' }).click();
      await page.getByRole('dialog').getByRole('button', { name: 'Redeem' }).click();
      // A button that has just sent something takes no press for a moment.
      await page.locator('[role=button]:not([aria-busy=true])', { hasText: 'Show the code' }).click();
      await prove(page);
      await leave('code', () => page.getByRole('button', { name: 'Copy the code' }).waitFor());

      // The next user finds nothing of the last one's cards.
      const isKnown = async () => /FRIEND OF DEMO|Silver Fern Spa/.test(await readAll(page));
      await page.goto('/earn?screen=CARD');
      await page.getByText('Silver Fern Spa').waitFor();
      expect(await isKnown()).toBe(true);
      await page.goto('/UserCenterPage');
      await page.getByRole('button', { name: 'Sign out' }).click();
      await page.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click();
      await page.getByRole('button', { name: 'Sign in' }).waitFor();
      await expect.poll(isKnown).toBe(false);
    },
    { path: '/PreSignInPage' },
  ));
