import { render, screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, from } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { money } from '@/bot/card/figureTexts';
import { copyOrders, sendCopies } from '@/bot/copy/copyRequest';
import { getCoinHoldingInfo } from '@/bot/published/lockFund/coinHolding';
import { lockFunds } from '@/bot/published/lockFund/lockFunds';
import { publishedBot } from '@/bot/published/publishedBot';
import { getHotBotRankList } from '@/bot/published/rankings/rankings';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import { convertToExchangeOrder } from '@/trade_api/orders/convertToExchangeOrder';
import AddToCopies from './AddToCopies';
import HomeLockFund from './home/HomeLockFund';
import { LockFund } from './LockFund';

const { turn } = exchangeForTests();

const find = async (name: string) => {
  const { rows: list } = await firstValueFrom(getHotBotRankList());
  const listed = list.find((one) => one.name === name);
  const bot = listed && (await firstValueFrom(from(publishedBot(listed).ask())));
  if (!bot) throw new Error(`Nobody has published ${name}`);
  return bot;
};

test('a lock-fund grid tells its profits, its coins and its chances', async () => {
  const bot = await find('Long haul');
  const { container } = render(<LockFund bot={bot} />);
  const held = money('', getCoinHoldingInfo(bot.order)?.base.currentAmount ?? 0, 'ETH');
  expect(await screen.findByText(`${held.value} ETH`)).toBeTruthy();
  expect(await screen.findByRole('img', { name: 'How much of its value was ETH' })).toBeTruthy();
  expect(await screen.findByText('View all trades')).toBeTruthy();
  expect(await screen.findByText('Past results')).toBeTruthy();
  expect(container.textContent).not.toMatch(/NaN|undefined|--/);
});

test('the home page tells what such a grid has gained, and explains it', async () => {
  const { container } = render(
    <>
      <HomeLockFund />
      <SheetHost />
    </>,
  );
  expect(await screen.findByText('Long haul')).toBeTruthy();
  expect(container.textContent).toMatch(/\d USDT/);
  const [listed] = queries.read(lockFunds) ?? [];
  expect(listed?.latest[0]?.time).toBeGreaterThan(listed?.startTime ?? Infinity);
  expect(container.textContent).not.toMatch(/NaN|undefined|--/);
  await userEvent.click(screen.getByRole('button', { name: 'How it works' }));
  const closeAll = vi.spyOn(appSheet, 'dismissAll');
  await userEvent.click(await screen.findByRole('button', { name: 'Got it' }));
  expect(closeAll).toHaveBeenCalledOnce();
});

test('what its leader hides, or nobody knows, is left out, and all of it for other grids', async () => {
  const path = '/CONFIG_HOST/eb_profit_probability.json';
  await turn('faults', { path, kind: 'errorCode', code: 404, times: 99 });
  const bot = await find('Long haul');
  const { originOrderData } = bot.order;
  const data = Object.assign({}, originOrderData.hm_order_data, { parameter_hidden: true });
  const order = convertToExchangeOrder({ ...originOrderData, hm_order_data: data });
  if (!order) throw new Error('It is no bot');
  const { unmount } = render(<LockFund bot={{ ...bot, order: { ...order, isPublished: true } }} />);
  expect(await screen.findByText('View all trades')).toBeTruthy();
  expect(screen.queryByText(/Coins in the grid|Past results/)).toBeNull();
  unmount();
  const { container } = render(<LockFund bot={await find('Calm waters')} />);
  expect(container.textContent).toBe('');
});

test('of several copies, the user says which one gets more money', async () => {
  SymbolDataProvider.init();
  const bot = await find('Long haul');
  for (const amount of ['700', '900']) {
    const choice = { amount, isCompounding: false, takeProfit: '', stopLoss: '' };
    await firstValueFrom(sendCopies(copyOrders(bot, choice), undefined, `copy with ${amount}`));
  }
  render(
    <>
      <AddToCopies bot={bot} />
      <SheetHost />
    </>,
  );
  await userEvent.click(await screen.findByRole('button', { name: 'Add money' }));
  await userEvent.click(await screen.findByText(/^900 USDT/));
  const sheet = within(await screen.findByRole('dialog', { name: 'Add money' }));
  expect(await sheet.findByText('900 USDT')).toBeTruthy();
});
