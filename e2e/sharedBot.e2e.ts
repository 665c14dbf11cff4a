import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoAccount, demoUserId } from '../sandbox/core/demoAccount';
import { setUpApp } from './openApp';
import { codeFor } from './signIn';

const openApp = setUpApp();
const account = 'ann@example.com';
/** Signs requests in as the demo user. */
const headers = { Authorization: `Bearer ${demoAccount.awsToken}` };

/** Shares a running grid of the demo user, with or without its settings, and returns the path of the link. */
const shareGrid = async ({ request }: Page, isHidden: boolean): Promise<string> => {
  const fetchData = async (path: string) => (await (await request.get(path, { headers })).json()).data;
  const { results } = await fetchData('/tradingBotApiHost/orders/?status=running');
  const grid = results.find(
    (bot: Record<string, unknown>) => bot.hm_order_type === 'grid_v5' && bot.base === 'SOL',
  );
  const { hm_order_id, hm_order_type } = grid;
  const { unique_id, shared_ration, ...settings } = await fetchData(
    `/kolFApi/fetch_or_create_trading_bot_order_v2?hm_order_id=${hm_order_id}&hm_order_type=${hm_order_type}`,
  );
  const { fee_rate, allow_parameter_hidden, extra_data, enable_follow_closed } = settings;
  const saved = await request.post('/kolFApi/trading_bot_order', {
    headers,
    data: {
      hm_order_id,
      hm_order_type,
      // The response spells it "shared_ration".
      share_ratio: shared_ration,
      parameter_hidden: isHidden,
      client_order_id: `share, hidden: ${isHidden}`,
      fee_rate,
      allow_parameter_hidden,
      extra_data,
      enable_follow_closed,
    },
  });
  expect(saved.ok()).toBe(true);
  return `/a/${unique_id}`;
};

test('a guest opens the link of a grid, signs up with its owner’s invitation, and starts it with another amount', () =>
  openApp(async ({ page, sandbox }) => {
    await page.goto(await shareGrid(page, false));
    await page.getByRole('heading', { name: 'Where it trades' }).waitFor();
    await page.getByRole('button', { name: 'Start the same bot' }).click();
    await page.getByRole('button', { name: 'Continue with e-mail' }).click();
    await page.getByRole('textbox', { name: 'E-mail address' }).fill(account);
    await page.getByRole('button', { name: 'Send code' }).click();
    await page.getByRole('textbox', { name: 'E-mail code' }).fill(await codeFor(page, account));
    await page.getByRole('button', { name: 'Continue' }).click();
    await page.getByRole('textbox', { name: 'New password' }).fill('Sandbox2026');
    const invited = page.waitForRequest('**/rebateHost/v2/bind_inviter**');
    await page.getByRole('button', { name: 'Create account' }).click();
    // In the sandbox, an invitation code is "V" and the user id of its owner.
    expect((await invited).postDataJSON()).toEqual({ share_code: `V${demoUserId}` });
    // New users continue with the verification of their identity. Back leads to the bot.
    await page.waitForURL('**/KYC_LEVEL_ONE_APPLY**');
    await page.request.post('/sandbox/wallet/deposit', {
      data: { account, code: 'USDT_TRC20', amount: '1000' },
    });
    await page.request.post('/sandbox/wallet/state', { data: { account, kyc_level: 1 } });
    // Long enough for the chain to confirm the deposit.
    sandbox.clock.shift(600_000);

    await page.getByRole('button', { name: 'Back' }).click();
    await page.waitForURL('**/CreateBotDetails?shareId=**');
    // The address is enough to restore the form.
    await page.reload();
    await page.getByRole('textbox', { name: 'Investment' }).fill('321');
    const started = page.waitForRequest('**/tradingBotApiHost/grid_v5/?**');
    await page.getByRole('button', { name: 'Create the bot' }).click();
    // The second click must not start a second bot.
    await page.getByRole('button', { name: 'Start the bot' }).dblclick();
    expect((await started).postDataJSON()).toMatchObject({ copy_type: 'copy_trade', base: 'SOL' });
    await page.getByText('321.00 USDT').waitFor();
    expect(await page.getByText('321.00 USDT').count()).toBe(1);
  }));

test('the link of a bot with hidden settings shows none of them, and leads to the copy form', () =>
  openApp(async ({ page }) => {
    await page.goto(await shareGrid(page, true));
    const start = page.getByRole('button', { name: 'Start the same bot' });
    await start.waitFor();
    await page.getByRole('img', { name: 'Return over time' }).waitFor();
    for (const name of ['Where it trades', 'Settings'])
      expect(await page.getByRole('heading', { name }).count()).toBe(0);
    await start.click();
    // Guests are asked to sign in first. Back leads to the form.
    await page.getByRole('button', { name: 'Back' }).click();
    await page.waitForURL('**/CopyBotPage?**');
  }));
