import { test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

test('a user without a futures account opens one, transfers money, and opens a position', () =>
  openApp(
    async ({ page, sandbox }) => {
      const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
      /** Answers a question of the quiz that new futures users have to pass. */
      const answer = (name: RegExp) => page.getByRole('radio', { name }).click();
      await signIn(page, demoSignIn);
      await page.goto('/trade/futures_perp');
      await press('Open account');
      // A wrong answer is explained, and can be corrected.
      await answer(/About 5%/);
      await page.getByText(/^Not quite/).waitFor();
      await answer(/About half/);
      await press('Continue');
      await answer(/at a loss/);
      await press('Continue');
      await answer(/payment between/);
      // The account is opened, but the app receives no response.
      sandbox.faults.add({ path: '/futureApiHostV2/account/open', kind: 'lostResponse', times: 1 });
      await press('Open futures account');
      await press('Transfer money to futures');
      await page.getByRole('textbox', { name: 'Amount' }).fill('500');
      await press('Transfer 500 USDT');
      // The app returns to the form from which the user came.
      await page.waitForURL('**/trade/futures_perp');
      await page.getByRole('textbox', { name: 'Amount' }).fill('300');
      await press('Buy / long');
      await page.getByRole('dialog').getByRole('button', { name: 'Buy for 300 USDT' }).click();
      await page.getByRole('tab', { name: 'Positions (1)' }).waitFor();
    },
    { path: '/PreSignInPage' },
  ));
