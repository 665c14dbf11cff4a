import { act, screen } from '@testing-library/react';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { goBack } from '@/base/route/navigation';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { dualBots } from '@/earn/dual/dualForTests';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { hour } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import * as collector from '@/network/report/collector';
import { holdResponse } from '@/network/request/holdResponseForTests';
import DualStrategyAmountPage from './DualStrategyAmountPage';
import DualStrategyConfirmPage from './DualStrategyConfirmPage';
import DualStrategyPage from './DualStrategyPage';
import type { StrategyStart } from './routes';

const { simulate } = sandboxAtNoonForTests();
beforeAll(() => SymbolDataProvider.init());
afterEach(discardSheets);

const Main = () => 'Main';
const pages = {
  Home: Main,
  main: Main,
  DualStrategyPage,
  DualStrategyAmountPage,
  DualStrategyConfirmPage,
};
const open = (start?: StrategyStart) => openPageForTests(pages, 'DualStrategyPage', start);
/** Goes from the first step to the confirmation. */
const investIn = async (user: Awaited<ReturnType<typeof open>>) => {
  /** Taps the button of the top page: earlier ones stay mounted. */
  const pressNext = async () => {
    const button = screen.getAllByLabelText('Next').at(-1);
    if (button) await user.click(button);
  };
  // The products have loaded: each shows its yield, such as "2% till then".
  await screen.findAllByText(/till then$/);
  await pressNext();
  await screen.findByText(/^Available: \d/);
  await user.type(screen.getByLabelText('Investment'), '500');
  await pressNext();
};
const bots = () => queries.fetch({ ...dualBots, staleTime: 0 });

test('creates one bot after a changed rate and a lost response, and asks about the rate once', async () => {
  const botsBefore = await bots();
  const user = await open();
  await investIn(user);
  const start = await screen.findByLabelText('Start with 500 USDT');
  // The bot reinvests the payout of the first investment.
  expect(screen.getAllByText('Invested again if possible')).not.toHaveLength(0);
  expect(screen.getByText(/^What you get can be worth less/)).toBeTruthy();

  // With less time left, the yearly rate is different.
  await simulate('clock', { shift: hour });
  await user.click(start);
  const agree = await screen.findByLabelText('Invest anyway');
  await simulate('faults', { path: '/FM_HOST/dual_auto/invest/', kind: 'lostResponse', times: 1 });
  // The request succeeds without a response. The app finds the new bot instead of asking or sending again.
  await user.click(agree);
  await screen.findByText('The bot has started with 500 USDT');
  const botsAfter = await bots();
  expect(botsAfter).toHaveLength(botsBefore.length + 1);
});

test('reinvesting stays off after the user has gone back to the products', async () => {
  const user = await open();
  await investIn(user);
  // Back to the page with the amount, which has the switch.
  act(goBack);
  await user.click(await screen.findByRole('switch', { name: 'Invest again', checked: true }));
  // Back to the products.
  act(goBack);
  await investIn(user);
  // The confirmation has a row "Invest again: No".
  expect(await screen.findByText('No')).toBeTruthy();
});

test('a copied bot is created only after the user has seen the leader’s new profit share', async () => {
  const botsBefore = await bots();
  // One of the test account's own bots: the account copies itself.
  const [leading] = botsBefore;
  if (!leading) throw new Error('No bot runs');
  const leader = { id: leading.hm_order_id, orderType: ExchangeOrderType.dual_auto };
  const publishBot = (share: string) => publishForTests(leader, { share, isHidden: false });
  await publishBot('10');
  const user = await open({ copyFrom: leader.id, from: leading });
  await investIn(user);
  await screen.findByText(/profit share of 10%/);
  await publishBot('50');
  await user.click(await screen.findByLabelText('Start with 500 USDT'));
  await screen.findByText(/profit share of 50%/);
  expect(await bots()).toHaveLength(botsBefore.length);
  await user.click(await screen.findByLabelText('Start with 500 USDT'));
  await screen.findByText('The bot has started with 500 USDT');
});

/** A closed bot that invested ETH (`DUAL_BASE`), to sell it at a higher price. */
const finished: DualAutoBotOrder = {
  hm_order_id: '9',
  hm_order_type: 'dual_auto',
  sub_order_type: 'price_limit',
  base: 'ETH',
  currency: 'USDT',
  origin_dual_type: 'DUAL_BASE',
  strategy_state: 'closed',
  create_time: 0,
  hm_order_conf: { price_limit: '1', target_min: '0.05', longest_period: 30 },
};

test('fills the form with the parameters of a closed bot, and reports sorting once per column', async () => {
  const user = await open({ from: finished });
  expect(await screen.findByRole('textbox', { name: 'Your price' })).toHaveProperty('value', '1');
  expect(screen.getByRole('tab', { name: 'Sell higher', selected: true })).toBeTruthy();
  expect(screen.getByText('Lowest yearly rate: 5% · Longest term: 30 days')).toBeTruthy();
  expect(await screen.findAllByRole('radio')).not.toHaveLength(0);
  const collect = vi.spyOn(collector, 'collect').mockReturnValue();
  await user.click(screen.getByText(/^Show all/));
  // The second tap on a column only reverses the order, which isn't reported.
  for (const column of ['Whole term', 'Whole term', 'A year']) await user.click(screen.getByText(column));
  expect(collect.mock.calls.map(([{ name }]) => name)).toEqual(['gc_v2_option_pnl', 'gc_v2_option_apy']);
  collect.mockRestore();
});

// Otherwise a link could display any text on the page.
test('ignores an unsupported coin in a link', async () => {
  await open({ base: 'CALL18005551', quote: 'NOW', currency: 'NOW' });
  expect(await screen.findByText(/^BTC/)).toBeTruthy();
  expect(screen.queryByText(/CALL18005551/)).toBeNull();
});

test('ignores a late response after the form has changed', async () => {
  const user = await open();
  await screen.findByRole('radio', { checked: true });
  const releaseResponse = holdResponse('/dual/products/select/');
  await user.click(screen.getByRole('tab', { name: 'Distance' }));
  await releaseResponse.held;
  await user.click(screen.getByRole('tab', { name: 'Sell higher' }));
  // Each row shows how far its price is from the market price, such as "+2%".
  const areAllAboveMarket = () => screen.getAllByRole('radio').every((row) => row.textContent?.includes('+'));
  await screen.findByRole('radio', { checked: true });
  expect(areAllAboveMarket()).toBe(true);
  await act(async () => releaseResponse());
  expect(areAllAboveMarket()).toBe(true);
});

test('a link with two coins selects their pair', async () => {
  await open({ base: 'ETH', quote: 'BTC' });
  expect(await screen.findByText((_, view) => view?.textContent === 'ETH / BTC')).toBeTruthy();
});

test.each([
  [50321498, /^Dual investments are under maintenance/],
  [40021107, 'Everything that fits is sold out right now.'],
  [40011, /Code: 40011$/],
])('disables the next step after the list of products fails with code %i', async (code, text) => {
  await open();
  await screen.findByRole('radio', { checked: true });
  const nextButton = screen.getByLabelText('Next');
  expect(nextButton).toHaveProperty('disabled', false);
  await simulate('faults', { path: '/FM_HOST/dual/products/', kind: 'errorCode', code });
  // As happens when the app returns to the foreground.
  await act(() => queries.refresh(['earnDual', 'forStrategy']));
  await screen.findByText(text);
  expect(screen.queryByRole('radio')).toBeNull();
  expect(nextButton).toHaveProperty('disabled', true);
});
