import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import type { Sandbox } from '../sandbox/startSandbox';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

/** The last match belongs to the sheet on top, not to the page behind it. */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).filter({ visible: true }).last();
const press = (page: Page, name: string | RegExp) => button(page, name).click();

/** Sets up this browser as the phone that confirms transactions. `lent_key` simulates the phone's secure key. */
const setUpDevice = async (page: Page, { simulate }: Sandbox) => {
  await page.evaluate(() => localStorage.setItem('lent_key', '1'));
  // Sets a phone number as the second factor, and asks for no codes until the device is set up.
  await simulate('wallet/state', { phone: '+353850000000' });
  await simulate('verification', { steps: [] });
  await page.goto('/TrelmMain');
  await press(page, /^Your device must confirm/);
  // The button of the banner behind the sheet ends with the same words.
  await page.getByRole('button', { name: 'Turn on', exact: true }).click();
  await page.getByRole('switch').click();
  await page.getByText('Your on-chain wallet').filter({ visible: true }).waitFor();
  await simulate('verification', {});
};

test('loads the on-chain wallet only when it is opened, and swaps the confirmed amounts if prices move after the tap', () =>
  openApp(
    async ({ page, sandbox }) => {
      const loaded: string[] = [];
      page.on('response', (response) => {
        if (response.url().includes('/assets/')) loaded.push(response.url());
      });
      /** Loaded files with the texts of the on-chain wallet. */
      const onchainTexts = () => loaded.filter((url) => url.includes('.onchain-'));
      await signIn(page, demoSignIn);
      await page.goto('/dwHistory');
      await page.getByText('All coins').waitFor();
      expect(onchainTexts()).toEqual([]);

      await setUpDevice(page, sandbox);
      expect(onchainTexts()).not.toEqual([]);
      expect(await page.getByText(/^Your device must confirm/).count()).toBe(0);

      await press(page, 'Swap');
      await page.getByRole('textbox', { name: 'Amount to pay' }).fill('0.1');
      await press(page, 'Swap 0.1 ETH for USDT');
      const confirmButton = page.getByRole('dialog').getByRole('button', { name: 'Swap', exact: true });
      await confirmButton.waitFor();
      const sheet = await page.locator('body').innerText();
      // The form behind the sheet contains the same text, so the last match counts.
      const [, minReceived = ''] =
        /You get at least\s+([\d.]+) USDT(?![\s\S]*You get at least)/.exec(sheet) ?? [];

      // The new price must not change the request: it contains the amounts that the sheet displays.
      const paramsRequest = page.waitForRequest(/generate_mfa_params/);
      await sandbox.simulate('price', { coin: 'ETH', factor: 1.1 });
      await confirmButton.click();
      const { biz_params: signed } = (await paramsRequest).postDataJSON();
      // 0.1 ETH in wei. USDT has six decimals.
      expect(signed).toMatchObject({
        in_amount: `1${'0'.repeat(17)}`,
        min_out_amount: String(Math.round(Number(minReceived) * 1e6)),
      });
      // The swap is sent with the same values that the phone has signed.
      const sent = page.waitForRequest(/wallet\/v1\/swap\?/);
      await press(page, 'Confirm now');
      expect((await sent).postDataJSON()).toEqual({ ...signed, txn_id: expect.any(String) });

      await page.getByText('Waiting').filter({ visible: true }).waitFor();
      // Long enough for the chain to confirm the swap.
      sandbox.clock.shift(40_000);
      await press(page, 'Share your result with USDT');
    },
    { path: '/PreSignInPage' },
  ));

const receiver = `0x${'a1'.repeat(20)}`;

test('sends a confirmed on-chain transfer as displayed, and only once after a lost response', () =>
  openApp(
    async ({ page, sandbox }) => {
      await sandbox.simulate('wallet/state', { phone: '+353857654321' });
      await signIn(page, demoSignIn);
      await page.evaluate(() => localStorage.setItem('lent_key', '1'));
      await page.goto('/TrelmMain');
      const send = page.getByRole('button', { name: 'Send', exact: true });
      await send.click();

      // Sending requires that this device confirms transactions.
      await sandbox.simulate('verification', { steps: [] });
      await page.getByRole('dialog').getByRole('button', { name: 'Turn on' }).click();
      await page.getByRole('switch').click();
      await page.getByText('You can now confirm with Face ID').waitFor();
      await sandbox.simulate('verification', {});

      await page.getByRole('button', { name: /USDT/ }).first().click();
      await page.getByRole('textbox', { name: 'Address' }).fill(receiver);
      await page.getByRole('textbox', { name: 'Amount' }).fill('12.345678');
      await send.click();
      // The app warns, as another transaction of the user is still pending.
      await page.getByRole('button', { name: 'Send all the same' }).click();
      const sheet = page.getByRole('dialog');
      await sheet.getByText('12.345678').waitFor();
      await sheet.getByRole('button', { name: 'Send', exact: true }).click();

      // The server makes the transfer, but its response is lost.
      sandbox.faults.add({ path: '/walletAccountHost/wallet/v1/transfer', kind: 'lostResponse', times: 1 });
      const lost = page.waitForEvent('requestfailed', (request) => request.url().includes('/v1/transfer'));
      // The second tap must not send it again.
      await page.getByRole('button', { name: 'Confirm now' }).dblclick();
      await lost;
      // The row shows only four decimals.
      const sent = page.getByRole('button', { name: /^(Transfer|Sent) 0xA1.*-12\.3456 USDT/ });
      await sent.waitFor();
      // Long enough for the chain to confirm the transfer.
      sandbox.clock.shift(120_000);
      await page.reload();
      await page.getByRole('tab', { name: 'History' }).click();
      await page.getByRole('button', { name: /^Sent 0xA1.*USDT \d\d:\d\d/ }).waitFor();
      expect(await sent.count()).toBe(1);
    },
    { path: '/PreSignInPage' },
  ));
