import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { friendSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

/** Milliseconds between two quick taps. The app ignores a second tap for 750 ms (`pressBlockDuration`). */
const gaps = [30, 300, 700];
/** Milliseconds after which the app expects that the user has seen a change. */
const reactionTime = 1000;

const centerOf = async (button: Locator) => {
  await button.scrollIntoViewIfNeeded();
  const box = await button.boundingBox();
  if (!box) throw new Error('There is nothing to tap.');
  return [box.x + box.width / 2, box.y + box.height / 2] as const;
};

/** Stops the page's clock after `gap` milliseconds, so that a busy machine can't lengthen the pause between two taps. */
const limitClock = (page: Page, gap: number) =>
  page.evaluate((maxDuration) => {
    const { now } = performance;
    const end = performance.now() + maxDuration;
    performance.now = () => Math.min(now.call(performance), end);
  }, gap);
const releaseClock = (page: Page) => page.evaluate(() => void Reflect.deleteProperty(performance, 'now'));

/**
 * Taps the places of two buttons, even if these have moved or disappeared by the second tap. Requires `isTapped`: without it, the
 * app handles each tap.
 */
const tapBoth = async (page: Page, gap: number, first: Locator, second = first) => {
  await first.waitFor();
  await page.waitForTimeout(reactionTime);
  // Waits until the button has stopped moving.
  await first.click({ trial: true });
  await limitClock(page, gap);
  const places = [await centerOf(first), await centerOf(second)] as const;
  await page.touchscreen.tap(...places[0]);
  await page.waitForTimeout(gap);
  await page.touchscreen.tap(...places[1]);
  await releaseClock(page);
  await page.waitForTimeout(reactionTime);
};

test('two quick taps place one order, and cancel the two orders that were under them', () =>
  openApp(
    async ({ page }) => {
      await signIn(page, friendSignIn);
      await page.goto('/trade/manual');
      const orders = page.getByText(/^\d BTC at 50\.00 USDT$/);
      const cancel = page.getByRole('button', { name: 'Cancel' });
      for (const [index, gap] of gaps.entries()) {
        await page.getByRole('textbox', { name: 'Price' }).fill('50');
        await page.getByRole('textbox', { name: 'Amount' }).fill(`${index + 1}`);
        await tapBoth(page, gap, page.getByRole('button', { name: 'Buy', exact: true }).last());
        await tapBoth(page, gap, page.getByRole('dialog').getByRole('button', { name: 'Buy' }));
      }
      // One order for each gap, the newest first.
      const placed = ['3', '2', '1'].map((n) => `${n} BTC at 50.00 USDT`);
      await expect.poll(() => orders.allTextContents()).toEqual(placed);
      // Rows must not move up between the taps: the second one would cancel the order of 1 BTC instead of 2 BTC.
      await tapBoth(page, 300, cancel.nth(0), cancel.nth(1));
      await expect.poll(() => orders.allTextContents()).toEqual(['1 BTC at 50.00 USDT']);
    },
    { path: '/PreSignInPage', isTapped: true },
  ));

test('two quick taps transfer money once', () =>
  openApp(
    async ({ page }) => {
      // The demo account has no futures account to transfer to.
      await signIn(page, friendSignIn);
      await page.goto('/FutureAccountCoinTransfer');
      const available = page.getByText(/^Available: \d/);
      const readAvailable = async () => Number((await available.textContent())?.replace(/[^\d.]/g, ''));
      for (const gap of gaps) {
        const before = await readAvailable();
        await page.getByRole('textbox', { name: 'Amount' }).fill('5');
        await tapBoth(page, gap, page.getByRole('button', { name: 'Transfer 5 USDT' }));
        await expect.poll(readAvailable).toBeCloseTo(before - 5, 6);
      }
    },
    { path: '/PreSignInPage', isTapped: true },
  ));
