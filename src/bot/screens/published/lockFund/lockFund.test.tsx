/*
 * Renders the screens for published lock-fund grids against a simulated exchange and checks what
 * users can read and press there. A bot is looked up by name in the ranking and then loaded as a
 * full record, which a test passes on as it is or converts again from altered raw order data.
 * Faults are registered with `simulate` before the render whose requests they should hit. The last
 * test covers a whole flow: it signs in, creates two copies, adds money to one of them and
 * compares the available balance before and after.
 */
import { render, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, from } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import { amountFigure } from '@/bot/card/figureTexts';
import { copyOrders } from '@/bot/copy/copyRequest';
import { sendCopies } from '@/bot/copy/sendCopies';
import { getCoinHoldingInfo } from '@/bot/published/lockFund/coinHolding';
import { lockFunds } from '@/bot/published/lockFund/lockFunds';
import { publishedBot } from '@/bot/published/publishedBot';
import { getHotBotRankList } from '@/bot/published/rankings/rankings';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import AddToCopies from './AddToCopies';
import HomeLockFund from './home/HomeLockFund';
import { ProfitCard } from './home/ProfitCard';
import { LockFund } from './LockFund';

/**
 * Called while the module loads, so the exchange is in place before the first test sends a
 * request.
 */
const { simulate } = exchangeForTests();

/** Reads a bot that a sandbox user has published: "Long haul" is a lock-fund grid, "Calm waters" a regular one. */
const findPublished = async (name: string) => {
  // A ranking row is only a summary; it serves as the reference with which the full record is
  // loaded below.
  const { rows: list } = await firstValueFrom(getHotBotRankList());
  const listed = list.find((row) => row.name === name);
  // Calls the query function directly instead of going through `queries`. `from` accepts a promise
  // as well as an observable, so `firstValueFrom` can wait for either.
  const bot = listed && (await firstValueFrom(from(publishedBot(listed).queryFn())));
  if (!bot) throw new Error(`Nobody has published ${name}`);
  return bot;
};

test('shows profits, coins and probabilities of a lock-fund grid', async () => {
  const bot = await findPublished('Long haul');
  const { container } = render(<LockFund bot={bot} />);
  // Only the formatted amount is used, so the title is empty.
  const baseBalance = amountFigure('', getCoinHoldingInfo(bot.order)?.base.currentAmount ?? 0, 'ETH');
  expect(await screen.findByText(`${baseBalance.value} ETH`)).toBeTruthy();
  expect(await screen.findByRole('img', { name: 'How much of its value was ETH' })).toBeTruthy();
  expect(await screen.findByText('View all trades')).toBeTruthy();
  expect(await screen.findByText('Past results')).toBeTruthy();
  // Catches figures calculated from missing values. It comes last because the sections awaited
  // above must have loaded before their text can be judged.
  expect(container.textContent).not.toMatch(/NaN|undefined|--/);
});

test('shows the profit of a lock-fund grid on the home page, and explains it', async () => {
  const { container } = render(
    <>
      <HomeLockFund />
      <SheetHost />
    </>,
  );
  expect(await screen.findByText('Long haul')).toBeTruthy();
  expect(container.textContent).toMatch(/\d USDT/);
  // `latest` contains the grid's latest sales.
  const [listed] = queries.read(lockFunds) ?? [];
  // Missing data fails here instead of slipping through: without a start time the limit is
  // `Infinity`, which no time exceeds, and an undefined sale time is no number to compare.
  expect(listed?.latest[0]?.time).toBeGreaterThan(listed?.startTime ?? Infinity);
  expect(container.textContent).not.toMatch(/NaN|undefined|--/);
  await userEvent.click(screen.getByRole('button', { name: 'How it works' }));
  // The spy must be in place before the click. It still calls the real `dismissAll`, so the sheet
  // receives the call as usual.
  const closeAll = vi.spyOn(appSheet, 'dismissAll');
  await userEvent.click(await screen.findByRole('button', { name: 'Got it' }));
  expect(closeAll).toHaveBeenCalledOnce();
});

// For pairs in other coins than USDT, the server doesn't specify the currency of the profit, so the card omits the amount.
test.each([
  ['USDT', 1],
  ['BTC', 0],
])('the card of a grid in %s shows %d amounts of profit', async (quote, times) => {
  const [listed] = await queries.fetch(lockFunds);
  if (!listed) throw new Error('There is none');
  // Only `quote` differs between the two cases, so a missing amount can't come from other data of
  // the bot.
  render(<ProfitCard bot={{ ...listed, quote }} isActive={false} />);
  // `queryAllByText` returns an empty list where `getByText` would throw, so the same line can
  // expect 0 matches.
  expect(screen.queryAllByText('Gained so far')).toHaveLength(times);
  // The return in percent is expected for both currencies, and with an explicit sign, as in
  // "+3.1%".
  expect(screen.getByText(/^[+-]\d.*%$/)).toBeTruthy();
});

test('omits hidden and unavailable data, and everything for other kinds of grids', async () => {
  // "Past results" are unavailable, and the leader hides the settings of the grid.
  const path = '/CONFIG_HOST/eb_profit_probability.json';
  // The fault has to outlast repeated requests, hence the high `times`. If it ended after one, a
  // second request could bring "Past results" back.
  await simulate('faults', { path, kind: 'errorCode', code: 404, times: 99 });
  const bot = await findPublished('Long haul');
  const { originOrderData } = bot.order;
  // Copies the raw data into a new object, so that the loaded record itself stays unchanged.
  const data = Object.assign({}, originOrderData.hm_order_data, { parameter_hidden: true });
  // Hiding is set in the raw data and converted again, so the test also covers how the conversion
  // reads that flag.
  const order = convertToExchangeOrder({ ...originOrderData, hm_order_data: data });
  if (!order) throw new Error('It is no bot');
  const { unmount } = render(<LockFund bot={{ ...bot, order: { ...order, isPublished: true } }} />);
  // Waits for a section that remains visible. Without this, the next check would pass simply
  // because nothing has loaded yet.
  expect(await screen.findByText('Latest grid profits')).toBeTruthy();
  expect(screen.queryByText(/Coins in the grid|Past results|View all trades/)).toBeNull();
  unmount();
  const { container } = render(<LockFund bot={await findPublished('Calm waters')} />);
  expect(container.textContent).toBe('');
});

test('shows the last balances of an ended grid as those at its end', async () => {
  const bot = await findPublished('Long haul');
  // Ends the grid by changing the raw status before the conversion, so that everything derived
  // from the status agrees with it.
  const order = convertToExchangeOrder({ ...bot.order.originOrderData, status: 'canceled' });
  if (!order) throw new Error('It is no bot');
  render(<LockFund bot={{ ...bot, order: { ...order, isPublished: true } }} />);
  expect(await screen.findByRole('heading', { name: 'When it was closed' })).toBeTruthy();
  // The heading for ended grids replaces the usual one; both at once would be wrong.
  expect(screen.queryByText('Coins in the grid')).toBeNull();
});

test('offers a retry if the history fails to load', async () => {
  const bot = await findPublished('Long haul');
  const path = '/kolTApi/trading_bot/history_chart';
  // Only one request fails, so the one sent by "Try again" succeeds.
  await simulate('faults', { path, kind: 'errorCode', code: 4001, times: 1 });
  render(<LockFund bot={bot} />);
  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  expect(await screen.findByRole('img', { name: 'Profit over time' })).toBeTruthy();
});

test('asks which copy receives more money, and confirms it', async () => {
  // Signed in with an API key, which is sent with new bots.
  dispatch(AccountAction.init, {
    userId: '10000001',
    apiKey: { exchange: 'velkor.v2', key_id: '1', alias: '' },
  });
  SymbolDataProvider.init();
  const bot = await findPublished('Long haul');
  // Two copies are needed for a choice between them, and their different amounts tell them apart
  // in the list. Each is awaited before the next is sent.
  for (const amount of ['700', '900']) {
    const choice = { amount, isCompounding: false, takeProfit: '', stopLoss: '' };
    // The last argument is the id of the request.
    await firstValueFrom(sendCopies(copyOrders(bot, choice), `copy with ${amount}`));
  }
  render(
    <>
      <AddToCopies bot={bot} />
      <SheetHost />
    </>,
  );
  await userEvent.click(await screen.findByRole('button', { name: 'Add money' }));
  // The pattern is anchored only at the start, as more text may follow the amount in the same
  // element.
  await userEvent.click(await screen.findByText(/^900 USDT/));
  const sheet = within(await screen.findByRole('dialog', { name: 'Add money' }));
  expect(await sheet.findByText('900 USDT')).toBeTruthy();

  // Read after both copies were created, so that their 700 and 900 USDT don't count towards the
  // difference measured at the end.
  const initialBalance = await availableUsdt();
  await userEvent.type(sheet.getByRole('textbox', { name: 'Amount' }), '250.5');
  // The typed 250.5 appears with two decimals. The sheet and the question both have a button of
  // this name, so each is searched with its own `within`.
  const button = { name: 'Add 250.50 USDT' };
  // The button is disabled until the balance has loaded.
  await waitFor(() => userEvent.click(sheet.getByRole('button', button)));
  // The question shows the new total of the chosen copy: 900 + 250.50 = 1,150.50.
  const question = within(await screen.findByRole('dialog', { name: 'Add this money?' }));
  // The investment of the selected copy, including the addition.
  expect(question.getByText('1,150.50 USDT')).toBeTruthy();
  expect(question.getByText(/profit share of 10%/)).toBeTruthy();
  // Pressing the first button must only ask; the balance may not change before the question is
  // confirmed.
  expect(await availableUsdt()).toBe(initialBalance);
  await userEvent.click(question.getByRole('button', button));
  // Reads the balance repeatedly until the payment shows. The difference of two floating-point
  // numbers may not be exactly 250.5, so it is compared to 6 decimals.
  await waitFor(async () => expect(initialBalance - (await availableUsdt())).toBeCloseTo(250.5, 6));
});
