import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

test('creates a spot grid from an amount alone, and only once after a lost response', () =>
  openApp(
    async ({ page, sandbox }) => {
      await signIn(page, demoSignIn);
      await page.goto('/bots');
      await page.getByRole('tab', { name: 'New bot' }).click();
      await page.getByRole('button', { name: /^Spot grid/ }).click();
      const investment = page.getByRole('textbox', { name: 'Investment' });
      await investment.fill('5');
      await page.getByText(/^The minimum is/).waitFor();
      await investment.fill('1234');
      const create = page.getByRole('button', { name: 'Create the bot' });
      // The second click must not open another dialog.
      await create.dblclick();
      // Cancelling creates nothing, and keeps the form.
      await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
      expect(await investment.inputValue()).toBe('1234');
      await create.click();
      await page.getByRole('dialog').getByText('1,234 USDT').waitFor();
      sandbox.faults.add({ path: '/tradingBotApiHost/grid_v5/', kind: 'lostResponse', times: 1 });
      await page.getByRole('button', { name: 'Start the bot' }).dblclick();
      // The bot's card shows the investment. There is only one bot, although the response was lost.
      await page.getByText('1,234.00').waitFor();
      expect(await page.getByText('1,234.00').count()).toBe(1);
    },
    { path: '/PreSignInPage' },
  ));
