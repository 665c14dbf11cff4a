import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { codeFor, signIn } from './signIn';

const openApp = setUpApp();
/** A card of the demo user. */
const card_id = '7000101';
const hour = 3_600_000;

const enterCode = async (page: Page) => {
  await page.getByRole('textbox', { name: 'E-mail code' }).fill(await codeFor(page, demoSignIn.account));
  await page.getByRole('button', { name: 'Confirm' }).click();
};

test('a transfer reaches the card once after a lost response, payments are held, paid and refunded, and a frozen card rejects them', () =>
  openApp(
    async ({ page, sandbox }) => {
      /** Simulates what merchants do: "pay" or "refund". */
      const callSandbox = async (action: string, data: object) => {
        const reply = await page.request.post(`/sandbox/card/${action}`, { data });
        return (await reply.json()).data;
      };
      const openCard = () => page.goto('/earn?screen=CARD');
      // Sheets and newer pages come last.
      const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
      /** Total value on all Visa cards in USDT, as in the account's balances. */
      const readCardBalance = async () => {
        await page.goto('/AccountPageV2');
        const readBalances = async () => {
          const reply = await page.waitForResponse(
            (response) =>
              /\/balances_full\/?\?/.test(response.url()) && response.request().method() === 'GET',
          );
          return reply.json();
        };
        // After a navigation, a response to the previous page can't be read: wait for the next one.
        const { data } = await readBalances().catch(readBalances);
        // Despite its name, `bot_account` also contains the cards.
        const groups: { type: string; total_in_usdt: string }[] = data.bot_account.detail;
        return Number(groups.find(({ type }) => type === 'velkor_card')?.total_in_usdt);
      };

      await signIn(page, demoSignIn);
      const before = await readCardBalance();
      await openCard();
      await press('Transfer');
      await page.getByRole('textbox', { name: 'Amount' }).fill('100');
      sandbox.faults.add({ path: '/straitsXHost/card/transfer?', kind: 'lostResponse', times: 1 });
      // The second tap must not send another transfer.
      await page.getByRole('button', { name: 'Transfer 100 USDT' }).dblclick();
      await enterCode(page);
      await page.getByText(/^Moved 100 USDT to/).waitFor();
      expect(await readCardBalance()).toBeCloseTo(before + 100, 6);

      const payment = await callSandbox('pay', { card_id, merchant: 'Blue Kettle', amount: '40' });
      // A held payment is still part of the balance.
      expect(await readCardBalance()).toBeCloseTo(before + 100, 6);
      await openCard();
      const row = page.getByRole('link', { name: /Blue Kettle/ });
      await row.getByText('Held').waitFor();
      // Payments are settled after an hour.
      sandbox.clock.shift(2 * hour);
      await page.reload();
      await row.getByText('Paid').waitFor();
      await callSandbox('refund', { id: payment.id, amount: '15' });
      await page.reload();
      await row.getByText(/\+15.* USDT/).waitFor();
      // 40 USDT and the fee of 0.5%.
      await row.getByText(/−40.20? USDT/).waitFor();

      await press('Freeze');
      await press('Freeze card');
      await enterCode(page);
      await page.getByText('The card is frozen').waitFor();
      expect(await callSandbox('pay', { card_id, amount: '5' })).toMatchObject({ state: 'rejected' });
      // Buttons ignore taps for a moment after they have sent something.
      await page.locator('[role=button]:not([aria-busy=true])', { hasText: 'Unfreeze' }).last().click();
      await enterCode(page);
      await page.getByText('The card is no longer frozen').waitFor();
      expect(await callSandbox('pay', { card_id, amount: '5' })).toMatchObject({ state: 'held' });
    },
    { path: '/PreSignInPage' },
  ));
