import { cleanup, screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { discardSheets } from '@/component/sheet/appSheet';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import { checkOrderCloseable } from '@/earn/dual/bot/autoState';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { dualBots } from '@/earn/dual/dualForTests';
import { noon, sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { hour } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { DaulOrderContainer } from './DaulOrderContainer';

// Starts at noon: products end in the morning, and stop accepting investments an hour before.
const { simulate } = sandboxAtNoonForTests();
afterEach(() => {
  vi.restoreAllMocks();
  discardSheets();
});

const pages = { Home: () => 'Home', ARBITRAGE: DaulOrderContainer };
const openWith = (product_id?: string) =>
  openPageForTests(pages, 'ARBITRAGE', { screen: 'dual_investment', product_id });

test('a link opens its product once, or reports that it is no longer offered', async () => {
  const [section] = await firstValueFrom(DCMV2.getHotProductsList());
  const id = section?.products?.[0]?.product_id ?? '';
  await openWith(id);
  await screen.findByRole('textbox', { name: 'Investment' });
  // The id is removed from the address, so that the product doesn't open again.
  expect(navigationContainerRef.getCurrentRoute()?.params).toEqual({ screen: 'dual_investment' });

  cleanup();
  // Ids end with the strike price. There is no product for this one.
  await openWith(id.replace(/\d+$/, '1'));
  await screen.findByText('This product is no longer offered');
});

test('a rejected investment keeps its sheet open, and a new rate has to be confirmed', async () => {
  const user = await openWith();
  const [firstInvestButton] = await screen.findAllByRole('button', { name: /^Invest: Buy BTC/ });
  if (!firstInvestButton) throw new Error('There is no product');
  await user.click(firstInvestButton);
  await screen.findByText(/^Available: \d/);
  await user.type(await screen.findByRole('textbox', { name: 'Investment' }), '100');
  await user.click(await screen.findByRole('button', { name: 'Next' }));
  const invest = () => user.click(screen.getByRole('button', { name: 'Invest 100 USDT' }));
  // The error code for accounts without an e-mail address.
  await simulate('faults', { path: '/FM_HOST/dual/invest/', kind: 'errorCode', code: 40300940, times: 1 });
  await invest();
  await screen.findByText('Please add an e-mail address to your account first.');
  // With less time left, the yearly rate is different.
  await simulate('clock', { shift: hour });
  await invest();
  await user.click(await screen.findByRole('button', { name: 'Invest anyway' }));
  expect(await screen.findByText('Investment sent: 100 USDT')).toBeTruthy();
});

test('a bot that was closed in the list makes no further investment', async () => {
  const user = await openPageForTests(pages, 'ARBITRAGE', {
    screen: 'dual_investment',
    params: { part: 'dual_page_running' },
  });
  // The amount that the demo user's bot has invested.
  await screen.findByText('800.00');
  const bot = (await queries.fetch(dualBots)).find(checkOrderCloseable);
  if (!bot?.current_invest) throw new Error('No bot invests');
  const endingCount = screen.queryAllByText('Ending').length;
  const [closeButton] = screen.getAllByRole('button', { name: 'Close the bot' });
  if (!closeButton) throw new Error('No bot can be ended');
  await user.click(closeButton);
  const sheet = within(await screen.findByRole('dialog'));
  await user.click(sheet.getByRole('button', { name: 'Close the bot' }));
  await waitFor(() => expect(screen.getAllByText('Ending')).toHaveLength(endingCount + 1));
  // Payouts arrive an hour after the end.
  await simulate('clock', { shift: bot.current_invest.expire_time - noon + hour });
  await user.click(screen.getByRole('tab', { name: 'Past' }));
  // Any title in the list of past investments.
  await screen.findAllByRole('heading', { name: /^USDT-BTC|^Buy BTC|^BTC/ });
  const endedBot = await firstValueFrom(DCAutoApi.order(bot.hm_order_id));
  expect(endedBot).toMatchObject({ strategy_state: 'closed', sub_state: 'user_closed' });
});

test('shows an error instead of an empty list if the products fail to load', async () => {
  await simulate('faults', { path: '/FM_HOST/dual/show/hot_table', kind: 'errorCode' });
  const user = await openWith();
  await screen.findByRole('button', { name: 'Try again' });
  // Other tabs are not affected.
  await user.click(screen.getByRole('tab', { name: 'Past' }));
  expect(await screen.findByRole('heading', { name: /^ETH-USDT/ })).toBeTruthy();
});
