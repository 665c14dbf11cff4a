import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn, waitForHome } from './signIn';

const openApp = setUpApp();
/** Presses the last match, as earlier pages stay in the document below the current one. */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();
const pathOf = (page: Page) => new URL(page.url()).pathname;
/** Doesn't wait for a navigation: the app may stay on the page. */
const moveInHistory = (page: Page, direction: 'goBack' | 'goForward') =>
  void page[direction]().catch(() => {});

const signInPage = { path: '/PreSignInPage' };

test("the browser's Back button closes a dialog, and Forward opens no page of a user who has signed out", () =>
  openApp(async ({ page }) => {
    await signIn(page, demoSignIn);
    await press(page, 'Account');
    await press(page, 'Sign out');
    const dialog = page.getByRole('dialog');
    await dialog.waitFor();
    moveInHistory(page, 'goBack');
    await dialog.waitFor({ state: 'detached' });
    expect(pathOf(page)).toBe('/UserCenterPage');
    await press(page, 'Sign out');
    await dialog.getByRole('button', { name: 'Sign out' }).click();
    await page.getByRole('button', { name: 'Sign out' }).waitFor({ state: 'detached' });
    moveInHistory(page, 'goBack');
    await waitForHome(page);
    await expect.poll(() => pathOf(page)).toBe('/');
    // Several old entries can lie ahead in the browser's history.
    for (const _ of [1, 2]) {
      moveInHistory(page, 'goForward');
      // The path stays the same, so there is no event to wait for.
      await page.waitForTimeout(300);
      await expect.poll(() => pathOf(page)).toBe('/');
    }
    await page.getByRole('tab', { name: 'Markets' }).click();
    await expect.poll(() => pathOf(page)).toBe('/market');
  }, signInPage));

test('a card that was added on the page of the payment service can pay for coins', () =>
  openApp(async ({ page, sandbox }) => {
    await signIn(page, demoSignIn);
    await page.getByText('Assets').first().click();
    await press(page, 'Buy');
    await page.getByRole('dialog').getByRole('button', { name: /^Card/ }).click();
    for (const digit of '100') await page.getByRole('button', { name: digit, exact: true }).last().click();
    await press(page, 'Choose a card');
    await press(page, /Billing address/);
    const person = {
      'First name': 'Alex',
      'Last name': 'Morgan',
      City: 'Vienna',
      Street: '1 Quay',
      Postal: '1010',
    };
    for (const [name, text] of Object.entries(person)) await page.getByRole('textbox', { name }).fill(text);
    await press(page, /Country/);
    await page.getByText('Austria').click();
    await press(page, 'Save');
    await press(page, 'Continue');
    await press(page, 'Add a card');
    await press(page, 'Continue');
    // The app shows web pages in a frame within a frame, which blocks other sites.
    const servicePage = page.frameLocator('iframe').frameLocator('iframe');
    await servicePage.getByRole('button', { name: 'Add this card' }).click();
    await servicePage.getByText('The card is added').waitFor();
    await press(page, 'Back');
    await press(page, 'Got it');
    // The frame has added its own entries to the browser's history.
    await expect.poll(() => pathOf(page)).toBe('/QuickBuyCryptoChooseCard');
    await press(page, /^Pay 100/);
    await page.getByText('The payment is being processed').waitFor();
    // Long enough for the payment to complete.
    sandbox.clock.shift(20_000);
    await page.getByText('The coins are yours').waitFor();
    // Neither Back nor Forward leads to a page that would pay again.
    moveInHistory(page, 'goBack');
    await expect.poll(() => pathOf(page)).toBe('/AccountPageV2');
    moveInHistory(page, 'goForward');
    await page.waitForTimeout(300);
    expect(pathOf(page)).not.toMatch(/QuickBuyCrypto(ChooseCard)?$/);
  }, signInPage));
