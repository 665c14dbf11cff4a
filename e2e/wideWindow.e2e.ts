import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

const wide = { width: 1440, height: 900 };
const phone = { width: 390, height: 844 };

/** From where to where something reaches, from the left of the window. */
const reach = async (view: Locator) => {
  const box = await view.boundingBox();
  if (!box) throw new Error('It stands nowhere.');
  return [box.x, box.x + box.width] as const;
};

test('in a wide window the app, its menus and its sheets stand in the middle, and a press beside them closes them', () =>
  openApp(
    async ({ page }) => {
      await signIn(page, demoSignIn);
      await page.goto('/trade/manual');
      const bar = page.getByRole('tablist').filter({ hasText: 'Earn' });
      const dialog = page.getByRole('dialog');
      const pressBeside = async () => {
        await page.mouse.click(100, 300);
        await dialog.waitFor({ state: 'detached' });
      };
      const amount = page.getByRole('textbox', { name: 'Amount' });
      await amount.fill('0.25');
      expect(await reach(bar)).toEqual([480, 960]);

      const pairs = page.getByRole('button', { name: /^Pairs/ });
      await pairs.click();
      const [button, menu] = [await reach(pairs), await reach(dialog.getByText('All pairs'))];
      expect(menu[0]).toBeLessThan(button[1]);
      expect(menu[1]).toBeGreaterThan(button[0]);
      await pressBeside();

      await page.getByRole('button', { name: /^Edit/ }).first().focus();
      await page.keyboard.press('Enter');
      await dialog.getByRole('button', { name: 'Save' }).waitFor();
      expect(await reach(dialog)).toEqual([480, 960]);
      await pressBeside();

      await page.setViewportSize(phone);
      await expect.poll(() => reach(bar)).toEqual([0, 390]);
      await page.setViewportSize(wide);
      await expect.poll(() => reach(bar)).toEqual([480, 960]);
      expect(await amount.inputValue()).toBe('0.25');

      // A reload forgets neither the page within a tab, nor for whom a pair is chosen.
      await page.goto('/bots');
      await page.getByRole('tab', { name: 'New bot' }).click();
      await page.reload();
      await page.getByText('Spot grid', { exact: true }).click();
      await page.getByRole('button', { name: /^BTC/ }).click();
      // While the list comes, it draws a row twice.
      const other = page.getByText(/^BNB/).last();
      await other.waitFor();
      await page.reload();
      await other.click();
      await page.getByRole('button', { name: /^BNB/ }).waitFor();

      await page.goto('/MarketLandscapePage?pair=BTC/USDT');
      // Beside the candles stand their prices.
      const candles = page.locator('canvas').last();
      await expect.poll(async () => (await reach(candles))[1]).toBeGreaterThan(1300);
    },
    { path: '/PreSignInPage', viewport: wide, hasTouch: false },
  ));
