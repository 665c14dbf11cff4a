/*
 * Runs the built app in a browser against one sandbox, first as one user and then as two in turn
 * on the same browser. Each test gets its own browser context, so sign-ins and stored settings
 * don't carry over, but what a test changes on the sandbox stays for the next one. Checks of
 * absence come after a wait for something visible, since `count()` itself doesn't wait.
 */
import { expect, test } from 'vitest';
import { demoSignIn, friendSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

test('home counts unread messages, hides balances, and refreshes when pulled down', () =>
  openApp(
    async ({ page }) => {
      await signIn(page, demoSignIn);
      const total = page.getByRole('img', { name: /^\$[\d,]+\.\d\d$/ });
      await total.waitFor();
      await page.getByRole('button', { name: 'Hide amounts' }).click();
      await total.waitFor({ state: 'detached' });

      const bell = page.getByRole('button', { name: 'Messages' });
      const count = async () => Number(await bell.innerText());
      // Needs two unread messages or more: after one is read, at least 1 remains, so an empty
      // badge, which `Number` turns into 0, can't pass the last check.
      await expect.poll(count).toBeGreaterThan(1);
      const before = await count();
      await bell.click();
      await page.getByRole('button', { name: /^Bots/ }).click();
      await page
        .getByRole('button', { name: /has ended Unread/ })
        .first()
        .click();
      // From the bot to the messages about bots, and on to the overview of all messages.
      await page.goBack();
      await page.goBack();
      await page.getByRole('heading', { name: 'Messages' }).waitFor();
      await page.goBack();
      await expect.poll(count).toBe(before - 1);

      // Pulls the page down.
      const refreshRequest = page.waitForRequest(/balances_full\?/);
      const session = await page.context().newCDPSession(page);
      // Without `y` the list of touch points is empty, as the end of a touch requires.
      const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
        session.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] });
      await touch('touchStart', 200);
      for (const y of [220, 260, 320, 400]) await touch('touchMove', y);
      await touch('touchEnd');
      // The wait began before the gesture, so a request sent during the moves counts too.
      await refreshRequest;
    },
    { path: '/PreSignInPage' },
  ));

test('shortcuts belong to their user, and are not shown to the next one', () =>
  openApp(
    async ({ page }) => {
      // `exact` keeps "Buy crypto" from also matching "Remove Buy crypto" while the shortcuts are
      // being arranged.
      const shortcut = (name: string) => page.getByRole('button', { name, exact: true });
      await signIn(page, friendSignIn);
      await shortcut('Buy crypto').waitFor();
      await shortcut('All').click();
      await shortcut('Arrange').click();
      await shortcut('Remove Buy crypto').click();
      await shortcut('Add Invite friends').click();
      await shortcut('Save').click();
      await shortcut('Invite friends').waitFor();
      await page.reload();
      await shortcut('Invite friends').waitFor();
      expect(await shortcut('Buy crypto').count()).toBe(0);

      await page.goto('/SignedDevicesPage');
      await page.getByRole('button', { name: /^Browser/ }).click();
      await page.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click();
      // Guests see the default shortcuts.
      await shortcut('Buy crypto').waitFor();
      await page.goto('/PreSignInPage');
      await signIn(page, demoSignIn);
      await shortcut('Buy crypto').waitFor();
      expect(await shortcut('Invite friends').count()).toBe(0);
    },
    { path: '/PreSignInPage' },
  ));
