/*
 * Plays a guest and a signed-in user who copy a published bot through the app's own pages, against
 * a sandbox that the first test also makes lose a response. The first test signs in halfway
 * through the copy and goes on from there, then counts the bots that were started. The second
 * starts signed in and stops at the confirmation, so it sends no order. Both pass through the
 * dialog that names the leader's profit share.
 */
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn, submitSignIn } from './signIn';

const openApp = setUpApp();

test('a guest opens a published bot, signs in, and copies it only once after a lost response', () =>
  openApp(
    async ({ page, sandbox }) => {
      await page.getByRole('tab', { name: 'New bot' }).click();
      await page.getByRole('button', { name: /^Copy a bot/ }).click();
      await page.getByRole('tab', { name: 'Most copied' }).click();
      await page.getByRole('link', { name: /Calm waters/ }).click();
      await page.getByRole('img', { name: 'Return over time' }).waitFor();
      // An invisible character ends each name, so that its writing direction doesn't affect the text behind it.
      await page.getByText(/Mira Tides.?: 10%/).waitFor();
      await page.getByRole('button', { name: 'Copy the bot' }).click();
      await page.getByText('Sign in', { exact: true }).click();
      await submitSignIn(page, demoSignIn);
      const investment = page.getByRole('textbox', { name: 'Investment' });
      await investment.fill('5');
      // An investment of 5 lies below the bot's minimum, so the form has to explain this before
      // 1234 is entered.
      await page.getByText(/^The minimum is/).waitFor();
      await investment.fill('1234');
      await page.getByRole('button', { name: 'Copy with 1,234 USDT' }).click();
      await page
        .getByRole('dialog')
        .getByText(/profit share of 10% for .?Mira Tides/)
        .waitFor();
      // The order is carried out but its response never arrives, and only for one request, so a
      // repeated one can be answered. The fault must be in place before the start button is
      // pressed.
      sandbox.faults.add({ path: '/kolTApi/order_action/open', kind: 'lostResponse', times: 1 });
      await page.getByRole('button', { name: 'Start the bot' }).dblclick();
      // Investments in the list of running bots, which opens after the start.
      await page.getByText('1,234.00').waitFor();
      // A second bot, from the double click or from the repeat after the lost response, would show
      // the same amount again and make this 2.
      expect(await page.getByText('1,234.00').count()).toBe(1);
    },
    { path: '/bots' },
  ));

test('shows the leader’s profit share before a copy with changed settings starts', () =>
  openApp(
    async ({ page }) => {
      await signIn(page, demoSignIn);
      await page.goto('/BotRankPage');
      await page.getByRole('tab', { name: 'Most copied' }).click();
      await page.getByRole('link', { name: /Between two prices/ }).click();
      await page.getByText('Change the settings first').click();
      // Here the button says "Invest" rather than "Copy", but the confirmation still has to name
      // the leader's 10%.
      await page.getByRole('textbox', { name: 'Investment' }).fill('400');
      await page.getByRole('button', { name: 'Invest 400 USDT' }).click();
      await page
        .getByRole('dialog')
        .getByText(/profit share of 10% for .?Hana Still/)
        .waitFor();
    },
    { path: '/PreSignInPage' },
  ));
