import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

test('a first grid takes an amount and nothing else, runs once although its answer is lost, and stands in the list', () =>
  openApp(
    async ({ page, sandbox }) => {
      await signIn(page, demoSignIn);
      await page.goto('/bots');
      await page.getByRole('tab', { name: 'New bot' }).click();
      await page.getByRole('button', { name: /^Spot grid/ }).click();
      const investment = page.getByRole('textbox', { name: 'Investment' });
      await investment.fill('5');
      await page.getByText(/needs at least/).waitFor();
      await investment.fill('1234');
      const create = page.getByRole('button', { name: 'Create the bot' });
      await create.dblclick();
      // Backing out creates nothing, and leaves what was typed.
      await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
      expect(await investment.inputValue()).toBe('1234');
      await create.click();
      await page.getByRole('dialog').getByText('1,234 USDT').waitFor();
      sandbox.faults.add({ path: '/tradingBotApiHost/grid_v5/', kind: 'lostAnswer', times: 1 });
      await page.getByRole('button', { name: 'Start the bot' }).dblclick();
      await page.getByText('1,234.00').waitFor();
      expect(await page.getByText('1,234.00').count()).toBe(1);
    },
    { path: '/PreSignInPage' },
  ));
