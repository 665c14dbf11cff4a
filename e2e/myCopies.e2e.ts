import { test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

test('the page of a copied bot leads to all copies of its original, and closes one there', () =>
  openApp(
    async ({ page }) => {
      await signIn(page, demoSignIn);
      await page.goto('/bots');
      // The demo account has one running copy, of a bot by Oskar Steps.
      await page.getByRole('tab', { name: /^Copy trading/ }).click();
      // ".?" matches the invisible character after names.
      await page.getByText(/Profit share for .?Oskar Steps.?: 10%/).click();
      await page.getByRole('button', { name: 'See the copied bot' }).click();
      // The new page comes last, as the previous ones stay in the document.
      await page
        .getByText(/Profit share for .?Oskar Steps.?: 10%/)
        .last()
        .waitFor();
      await page
        .getByRole('button', { name: /^Close,/ })
        .last()
        .click();
      await page.getByRole('button', { name: 'Close the bot' }).click();
      await page.getByText('You have no running copy of this bot.').waitFor();
    },
    { path: '/PreSignInPage' },
  ));
