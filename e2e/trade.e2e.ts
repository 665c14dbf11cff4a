import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

test('two quick taps place one order, which can be cancelled', () =>
  openApp(
    async ({ page }) => {
      await signIn(page, demoSignIn);
      await page.goto('/CoinMarket?pair=SOL/USDT');
      await page.getByRole('button', { name: 'Trade SOL/USDT' }).click();
      await page.getByText('No open orders').waitFor();
      // Far below the market price, so that the order stays open.
      await page.getByRole('textbox', { name: 'Price' }).fill('50');
      await page.getByRole('textbox', { name: 'Amount' }).fill('2');
      // `openApp` removes the position from clicks, so the app doesn't ignore the second one as an accidental tap.
      await page.getByRole('button', { name: 'Buy', exact: true }).last().dblclick();
      await page.getByRole('dialog').getByRole('button', { name: 'Buy' }).dblclick();
      await page.getByRole('dialog').waitFor({ state: 'detached' });
      await page.getByText('2 SOL at 50.00 USDT').waitFor();
      expect(await page.getByText('2 SOL at 50.00 USDT').count()).toBe(1);
      await page.getByRole('button', { name: 'Cancel' }).click();
      await page.getByText('No open orders').waitFor();
    },
    { path: '/PreSignInPage' },
  ));
