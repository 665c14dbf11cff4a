import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

const wide = { width: 1440, height: 900 };
const phone = { width: 390, height: 844 };

/** Left and right edge of a view, in pixels from the left of the window. */
const edgesOf = async (view: Locator) => {
  const box = await view.boundingBox();
  if (!box) throw new Error('It stands nowhere.');
  return [box.x, box.x + box.width] as const;
};

test('a wide window centers the app and its sheets, and keeps inputs when it is resized or reloaded', () =>
  openApp(
    async ({ page }) => {
      await signIn(page, demoSignIn);
      await page.goto('/trade/manual');
      const bar = page.getByRole('tablist').filter({ hasText: 'Earn' });
      const dialog = page.getByRole('dialog');
      const clickOutside = async () => {
        await page.mouse.click(100, 300);
        await dialog.waitFor({ state: 'detached' });
      };
      const amount = page.getByRole('textbox', { name: 'Amount' });
      await amount.fill('0.25');
      // The app is 480 wide, and centered in the window.
      expect(await edgesOf(bar)).toEqual([480, 960]);

      const pairs = page.getByRole('button', { name: /^Pairs/ });
      await pairs.click();
      const [button, menu] = [await edgesOf(pairs), await edgesOf(dialog.getByText('All pairs'))];
      // The menu opens next to its button: both overlap horizontally.
      expect(menu[0]).toBeLessThan(button[1]);
      expect(menu[1]).toBeGreaterThan(button[0]);
      await clickOutside();

      // Below the form, the page lists the demo account's open orders. "Edit" opens the form of the first one in a sheet.
      await page.getByRole('button', { name: /^Edit/ }).first().focus();
      await page.keyboard.press('Enter');
      // Waits until the sheet has risen into the window: before, it ignores clicks outside.
      await expect.poll(async () => (await dialog.boundingBox())?.y).toBeLessThan(wide.height);
      expect(await edgesOf(dialog)).toEqual([480, 960]);
      await clickOutside();

      await page.setViewportSize(phone);
      await expect.poll(() => edgesOf(bar)).toEqual([0, 390]);
      await page.setViewportSize(wide);
      await expect.poll(() => edgesOf(bar)).toEqual([480, 960]);
      // Resizing the window keeps the typed amount.
      expect(await amount.inputValue()).toBe('0.25');

      // A reload keeps the selected tab, and the kind of bot for which a pair is chosen.
      await page.goto('/bots');
      await page.getByRole('tab', { name: 'New bot' }).click();
      await page.reload();
      await page.getByRole('button', { name: /^Spot grid/ }).click();
      await page.getByRole('button', { name: /^BTC/ }).click();
      // While the list is loading, it renders some rows twice.
      const other = page.getByText(/^BNB/).last();
      await other.waitFor();
      await page.reload();
      await other.click();
      await page.getByRole('button', { name: /^BNB/ }).waitFor();

      // The landscape chart fills the window. Its price axis takes the rest of the width.
      await page.goto('/MarketLandscapePage?pair=BTC/USDT');
      const candles = page.locator('canvas').last();
      await expect.poll(async () => (await edgesOf(candles))[1]).toBeGreaterThan(1300);
    },
    { path: '/PreSignInPage', viewport: wide, hasTouch: false },
  ));
