/*
 * Follows a lead trader and subscribes to a strategy, both as a guest who is sent to sign in at
 * the first step that needs an account. After signing in, the tests carry on where the guest left
 * off, with the demo user's own state: this user may already follow the leader. Settings are
 * switched one at a time, and the test waits for each result before it goes on. The second test
 * ends with a running bot that uses the strategy.
 */
import { test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { submitSignIn } from './signIn';

const openApp = setUpApp();

test('a guest signs in to follow the leader of a bot, turns off notifications, and unfollows', () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('link', { name: /by .*Mira Tides/ }).click();
      await page.getByRole('tab', { name: 'Running bots' }).click();
      await page.getByRole('link', { name: /ETH\/USDT/ }).waitFor();
      // The name has to match exactly, since "Follow" is also the beginning of "Following".
      await page.getByRole('button', { name: 'Follow', exact: true }).click();
      await page.getByRole('button', { name: 'Sign in' }).click();
      await submitSignIn(page, demoSignIn);

      // The demo user follows this leader already.
      await page.getByRole('button', { name: /^Notifications:/ }).click();
      // The three switches are on at first, so one press turns each off.
      for (const name of ['New posts', 'Buying and selling', 'New and ended bots']) {
        const push = page.getByRole('switch', { name });
        await push.click();
        // Waits until the switch is both off and enabled again, so that the next press doesn't
        // overlap with a change still under way.
        await page.getByRole('switch', { name, checked: false, disabled: false }).waitFor();
      }
      await page.getByRole('button', { name: 'Close' }).click();
      // The button's name sums up the switches, and says "none" only after all three changes have
      // arrived.
      await page.getByRole('button', { name: 'Notifications: none' }).waitFor();

      await page.getByRole('button', { name: 'Following' }).click();
      // Unfollowing has to be confirmed. Only then does the button change back to "Follow".
      await page.getByRole('button', { name: 'OK' }).click();
      await page.getByRole('button', { name: 'Follow', exact: true }).waitFor();
    },
    // A grid of Mira Tides, which the sandbox publishes.
    { path: '/BotFeedDetail?hmOrderId=1001&hmOrderType=grid_v5' },
  ));

test('a guest signs in to subscribe to a strategy, changes its alerts, and starts a bot with it', () =>
  openApp(
    async ({ page }) => {
      await page.getByRole('link', { name: /Breakout of the large ones/ }).click();
      await page.getByRole('button', { name: 'Subscribe', exact: true }).click();
      await page.getByRole('button', { name: 'Sign in' }).click();
      await submitSignIn(page, demoSignIn);
      // Signing in doesn't repeat the tap that required it.
      await page.getByRole('button', { name: 'Subscribe', exact: true }).click();
      await page.getByRole('tab', { name: 'Alerts' }).click();
      // Asking for `checked: true` waits until the alert is shown as on, so the press surely turns
      // it off.
      await page.getByRole('switch', { name: 'Alerts for BTC', checked: true }).click();
      await page.getByRole('switch', { name: 'Alerts for BTC', checked: false }).waitFor();
      // The last coin with alerts can't be turned off.
      await page.getByRole('switch', { name: 'Alerts for ETH' }).click();
      await page.getByText(/One coin keeps its alerts/).waitFor();
      // BTC is off by now, which makes ETH the last one: besides the message, its switch has to
      // remain on.
      await page.getByRole('switch', { name: 'Alerts for ETH', checked: true }).waitFor();

      await page.getByRole('button', { name: 'Start a smart copy' }).click();
      // The leader's share of 10% has to be shown before the user can confirm.
      await page.getByText(/Mira Tides.?: 10%/).waitFor();
      await page.getByRole('button', { name: 'Confirm' }).click();
      await page.getByRole('radio', { name: /ETH/ }).click();
      await page.getByRole('button', { name: 'Continue with ETH' }).click();
      await page.getByRole('textbox', { name: 'Investment' }).fill('250');
      await page.getByRole('button', { name: 'Copy with 250 USDT' }).click();
      await page.getByRole('button', { name: 'Start the bot' }).click();
      // The amount can appear more than once on the page, and `first` avoids an error about
      // several matches.
      await page.getByText('250.00').first().waitFor();
    },
    { path: '/StrategyAbout' },
  ));
