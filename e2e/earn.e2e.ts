import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();
const day = 86_400_000;

test('invests savings once after a lost response, collects the profit of a day, and redeems the exact amount', () =>
  openApp(
    async ({ page, sandbox }) => {
      // At noon, no profits are paid out. The clock is stopped, so that no profit is added between the steps.
      const noon = Math.ceil(sandbox.clock.now() / day) * day + day / 2;
      sandbox.clock.set(noon, true);
      await signIn(page, demoSignIn);
      const sheet = page.getByRole('dialog');
      const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();
      const readAvailable = async () => {
        await press('Invest');
        const text = await sheet.getByText(/^Available:/).innerText();
        await sheet.getByRole('button', { name: 'Close' }).click();
        await sheet.waitFor({ state: 'detached' });
        return Number(text.replace(/[^\d.]/g, ''));
      };
      const expectAvailable = (amount: number) => expect.poll(readAvailable).toBeCloseTo(amount, 8);

      await page.goto('/earn');
      await page.getByText('Savings', { exact: true }).click();
      await press(/^ETH Redeem any time/);
      const before = await readAvailable();

      await press('Invest');
      await page.getByRole('textbox', { name: 'Amount' }).fill('1');
      sandbox.faults.add({ path: '/stakingHost/stake', kind: 'lostResponse', times: 1 });
      // Double clicks confirm all amounts in this test, as they must send only one request.
      await page.getByRole('button', { name: 'Invest 1 ETH' }).dblclick();
      await sheet.waitFor({ state: 'detached' });
      await expectAvailable(before - 1);

      sandbox.clock.set(noon + day, true);
      await page.reload();
      await press('Collect profit');
      const collect = sheet.getByRole('button', { name: /^Collect 0\.0000/ });
      const profit = Number((await collect.innerText()).replace(/[^\d.]/g, ''));
      await collect.dblclick();
      await sheet.waitFor({ state: 'detached' });

      for (const [amount, left] of [
        ['0.4', '0.6 ETH'],
        ['0.6', '0 ETH'],
      ] as const) {
        await press('Redeem');
        await page.getByRole('textbox', { name: 'Amount' }).fill(amount);
        await page.getByRole('button', { name: `Redeem ${amount} ETH` }).dblclick();
        await page.getByText(left, { exact: true }).first().waitFor();
        await expect.poll(() => sheet.count()).toBe(0);
      }
      await expectAvailable(before + profit);
    },
    { path: '/PreSignInPage' },
  ));
