/*
 * Follows money into savings and back, and compares the balance that the app shows, or the
 * sandbox's ledger, with what should have moved. The sandbox's clock decides when profits fall due
 * and when another code may be sent, so the tests set it themselves. Lost responses check that a
 * repeated request doesn't invest twice, within one visit as well as after signing out and in
 * again. The second test lets another user make the same investment in between, which must count
 * as a new one.
 */
import { expect, test } from 'vitest';
import { demoSignIn, friendId, friendSignIn } from '../sandbox/account/accounts';
import { demoUserId } from '../sandbox/core/demoAccount';
import { moneyToNumber } from '../sandbox/exchange/money';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();
const day = 86_400_000;
const minute = 60_000;

test('invests savings once after a lost response, collects the profit of a day, and redeems the exact amount', () =>
  openApp(
    async ({ page, sandbox }) => {
      // At noon, no profits are paid out. The clock is stopped, so that no profit is added between the steps.
      const noon = Math.ceil(sandbox.clock.now() / day) * day + day / 2;
      // Rounding up to the next midnight before adding half a day never turns the clock back: at
      // 10.3 days it becomes 11.5, at 10.9 also 11.5.
      sandbox.clock.set(noon, true);
      await signIn(page, demoSignIn);
      const sheet = page.getByRole('dialog');
      const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();
      // Reads the balance from the sheet for investing, as a user would, and closes the sheet
      // again. Waiting until it is gone matters, because later steps look for buttons by name and
      // a sheet still closing could get in the way. "Available: 1,234.5 ETH" becomes 1234.5.
      const readAvailable = async () => {
        await press('Invest');
        const text = await sheet.getByText(/^Available:/).innerText();
        await sheet.getByRole('button', { name: 'Close' }).click();
        await sheet.waitFor({ state: 'detached' });
        return Number(text.replace(/[^\d.]/g, ''));
      };
      // The balance may arrive late, so the sheet is opened and read again until the amount fits.
      // Eight decimals allow for rounding in floating-point sums, but not for a difference in the
      // profit.
      const expectAvailable = (amount: number) => expect.poll(readAvailable).toBeCloseTo(amount, 8);

      await page.goto('/earn');
      await page.getByText('Savings', { exact: true }).click();
      await press(/^ETH Redeem any time/);
      // The balance before anything is invested is the base for both later comparisons.
      const before = await readAvailable();

      await press('Invest');
      await page.getByRole('textbox', { name: 'Amount' }).fill('1');
      // The investment of 1 ETH goes through without a response. If the app's repeat or the second
      // click invested again, the balance would fall by 2 instead of 1.
      sandbox.faults.add({ path: '/stakingHost/stake', kind: 'lostResponse', times: 1 });
      // Double clicks confirm all amounts in this test, as they must send only one request.
      await page.getByRole('button', { name: 'Invest 1 ETH' }).dblclick();
      await sheet.waitFor({ state: 'detached' });
      await expectAvailable(before - 1);

      // From noon to noon, the clock passes one payout. The page is loaded again to show the
      // profit.
      sandbox.clock.set(noon + day, true);
      await page.reload();
      await press('Collect profit');
      // The label itself holds the amount, which has to be below 0.0001 ETH. It is read before the
      // click, because the sheet closes afterwards.
      const collect = sheet.getByRole('button', { name: /^Collect 0\.0000/ });
      const profit = Number((await collect.innerText()).replace(/[^\d.]/g, ''));
      await collect.dblclick();
      await sheet.waitFor({ state: 'detached' });

      // The two parts add up to the 1 ETH invested. After 0.4, exactly 0.6 must be left, and after
      // 0.6 nothing, without a remainder from binary fractions.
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
      // The whole ETH is back, so only the collected profit separates the balance from the first
      // reading.
      await expectAvailable(before + profit);
    },
    { path: '/PreSignInPage' },
  ));

test('recognises an investment without a response after signing in again, but not for the next user', () =>
  openApp(
    async ({ page, sandbox }) => {
      // At noon, no profits are paid out.
      sandbox.clock.set(Math.ceil(sandbox.clock.now() / day) * day + day / 2);
      const { ledger } = sandbox.exchange();
      // Remembers the length of the journal, so that entries from before the test aren't counted.
      const start = ledger.journal.length;
      // Counts what left the user's spot account in amounts of exactly 37, whatever the app
      // displays.
      const countInvestments = (userId: string) =>
        ledger.journal
          .slice(start)
          .filter(({ from, amount }) => from === `${userId}/spot` && moneyToNumber(amount) === 37).length;
      // Both users invest the same amount in the same product, so only the user tells their
      // requests apart.
      const invest = async () => {
        await page.goto('/FMDetailPage?productId=201');
        await page.getByRole('button', { name: 'Invest', exact: true }).click();
        await page.getByRole('textbox', { name: 'Amount' }).fill('37');
        await page.getByRole('button', { name: 'Invest 37 USDT' }).click();
      };
      const signOut = async () => {
        await page.goto('/UserCenterPage');
        await page.getByRole('button', { name: 'Sign out' }).click();
        await page.getByRole('dialog').getByRole('button', { name: 'Sign out' }).click();
        await page.getByRole('button', { name: 'Sign in' }).waitFor();
        // The next code can be sent after a minute.
        sandbox.clock.shift(2 * minute);
        await page.goto('/PreSignInPage');
      };

      await signIn(page, demoSignIn);
      // Both faults must be set before investing: the first hides the answer, the second blocks
      // the list in which the app could look for the investment. The second has no `times` and
      // lasts until `clear`.
      sandbox.faults.add({ path: '/stakingHost/stake', kind: 'lostResponse', times: 1 });
      // The app can't find out whether it has invested.
      sandbox.faults.add({ path: '/stakingHost/transactions', kind: 'errorCode' });
      await invest();
      await page.getByText(/^No answer arrived/).waitFor();
      sandbox.faults.clear();
      await signOut();

      await signIn(page, friendSignIn);
      await invest();
      await page.getByText('You have invested 37 USDT').waitFor();
      await signOut();

      await signIn(page, demoSignIn);
      await invest();
      await page.getByText('Your earlier request was received. Nothing new was sent.').waitFor();
      // One entry for each user: the demo user's second attempt was recognised, while the friend's
      // first was not mistaken for it.
      expect([demoUserId, friendId].map(countInvestments)).toEqual([1, 1]);
    },
    { path: '/PreSignInPage' },
  ));
