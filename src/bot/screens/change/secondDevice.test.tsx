import { render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent, { type UserEvent } from '@testing-library/user-event';
import { firstValueFrom, map, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { botData } from '@/bot/card/botState';
import { changePriceRange, priceRangeOf } from '@/bot/change/adjust/priceRange';
import { changeablePurchasesOf, changePurchase } from '@/bot/change/adjust/recurringPlan';
import { cancelOrderObservable, transferProfit } from '@/bot/change/botActions';
import { changeLeverage } from '@/bot/change/leverage/changeLeverage';
import { transferMargin } from '@/bot/change/money/margin';
import { pauseGrid } from '@/bot/change/pause/pauseFuturesGrid';
import { reducePosition } from '@/bot/change/position/reduce';
import { readBot } from '@/bot/change/readBot';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { changeGridStop } from '@/bot/change/stops/spotGridStops';
import { createOrder } from '@/bot/create/createOrder';
import { queryAllBotOrdersV5, queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { OutdatedError } from '@/change/checks';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useToasts } from '@/component/toast/toasts';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { botActionsFor } from './actions/botActionsFor';
import * as open from './openers';

vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

// A fixed start time gives the same prices in each run.
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

/** Latest price of bitcoin. */
let price = 0;
beforeEach(async () => {
  // `amount`: decimals of amounts.
  const pairs = ['BTC.PERP', 'BTC'].map((base) => pairForTests(`${base}/USDT`, { amount: 6 }));
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    allSymbols: pairs,
    symbolMap: new Map(pairs.map((pair) => [pair.symbol, pair])),
  });
  for (const { base: b, quote: q } of pairs) {
    price = await firstValueFrom(querySymbolTicker(b, q));
    // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` the change.
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p: price, u: price, c: 0 }]);
  }
});

/** For changes whose outcome isn't reported to the user. */
const withoutReport = () => {};
/** Replaces the validation of a new stop. */
const noProblem = () => undefined;
const priceAt = (factor: number) => String(Math.round(price * factor));
const readLatest = async (address: { id: string; orderType: string }) => {
  const bot = await firstValueFrom(readBot(address));
  if (!bot) throw new Error('The bot is gone');
  return bot;
};
const create = async (gridProParam: object) => {
  const { orderId: id = '', orderType } = await firstValueFrom(
    createOrder({ gridProParam: { ...gridProParam } }),
  );
  return readLatest({ id, orderType });
};
const futuresGrid = (trend: 'long' | 'no_trend') =>
  create({
    type: 'future_grid_v4',
    base: 'BTC.PERP',
    quote: 'USDT',
    top: priceAt(1.2),
    bottom: priceAt(0.8),
    row: 20,
    grid_type: 'geometric',
    trend,
    leverage: '2',
    quote_investment: '500',
  });
const neutralGrid = () => futuresGrid('no_trend');
/** Purchases each time the price has fallen by 20%, and a take-profit of 90%. */
const ladder = { price_scale_type: 'percentage', price_scale_param: '0.2', take_profit_ratio: '0.9' };
const martingale = () =>
  create({
    type: 'martingale',
    quote: 'USDT',
    total_invest: '500',
    coins: [{ base: 'BTC', ...ladder, safety_orders: 1, volume_scale: '1' }],
  });
const purchaseOf = (bot: ExchangeOrder) => {
  const [[base, purchase] = []] = changeablePurchasesOf(bot);
  if (!base || !purchase) throw new Error('This bot buys nothing');
  return { base, purchase };
};

/** The recurring plan that the simulated user already has. All cases share it, so its fields are reset. */
const plan = async () => {
  const orderTypes = ['enhanced_aip'];
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes }));
  if (!orders[0]) throw new Error('There is no plan');
  const bot = await readLatest(orders[0]);
  const { base, purchase } = purchaseOf(bot);
  await changePurchase(bot, base, purchase, { ...purchase, amount: '50', priceLimit: '' });
  return readLatest(bot);
};
/** Like `readLatest`, but open forms don't receive the record. */
const readUnnoticed = ({ id, orderType }: ExchangeOrder) =>
  firstValueFrom(queryGridOrderBasicByIdWithRestApi(id, orderType).pipe(map(({ gridOrder }) => gridOrder)));
/** Renders the sheet that was opened last. */
const renderSheet = async (onDone: () => void) => {
  const [load, props] = vi.mocked(openLazySheet).mock.lastCall ?? [];
  const Form = (await load?.())?.default;
  if (!Form) throw new Error('Nothing has opened');
  render(<Form {...props} onDone={onDone} />);
};
/** Returns a function that waits for the toast after a rejected confirmation. Ignores toasts of earlier tests. */
const watchToasts = () => {
  const { result } = renderHook(useToasts);
  const earlierToasts = result.current;
  return () =>
    waitFor(() =>
      expect(result.current.filter((toast) => !earlierToasts.includes(toast))).toMatchObject([
        { text: expect.stringContaining('Something changed while you were looking') },
      ]),
    );
};
/** Replaces the text of a field. `/./` matches any name, for forms with a single field. */
const type = async (user: UserEvent, name: RegExp, text: string) => {
  const field = await screen.findByRole('textbox', { name });
  await user.clear(field);
  await user.type(field, text);
};

interface Case {
  bot: () => Promise<ExchangeOrder>;
  open: (bot: ExchangeOrder) => unknown;
  fill: (user: UserEvent) => Promise<unknown>;
  button: RegExp;
  /** Changes the other field on a second device. */
  changeOnSecondDevice: (bot: ExchangeOrder) => Promise<unknown>;
  /** Both fields, as the server stores them. */
  stored: (bot: ExchangeOrder) => readonly unknown[];
  expected: () => readonly unknown[];
}

const cases: Record<string, Case> = {
  'the upper stop-loss of a neutral grid': {
    bot: neutralGrid,
    open: (bot) => open.ShowGridFuturesSLTPTradingSheet(bot, { side: 'sl' }),
    fill: (user) => type(user, /^Upper/, priceAt(1.3)),
    button: /^Set stop-loss$/,
    changeOnSecondDevice: (bot) =>
      changeStop(bot, 'stop-loss', { stop_type: 'price', price: priceAt(0.7) }, noProblem, withoutReport),
    stored: ({ exchangeGridV4FuturesOrder: grid }) => [grid?.stop, grid?.stopHigh],
    expected: () => [Number(priceAt(0.7)), Number(priceAt(1.3))],
  },
  'the upper price at which a grid pauses': {
    bot: neutralGrid,
    open: (bot) => open.showFuturesPause(bot),
    fill: async (user) => {
      await user.click(await screen.findByRole('tab', { name: 'At a price' }));
      await type(user, /^Above/, priceAt(1.1));
    },
    button: /^Set the prices$/,
    changeOnSecondDevice: (bot) => pauseGrid(bot, { down: priceAt(0.9) }, withoutReport),
    stored: ({ exchangeGridV4FuturesOrder: grid }) => [
      grid?.trigger_pause_price_down,
      grid?.trigger_pause_price_up,
    ],
    expected: () => [Number(priceAt(0.9)), Number(priceAt(1.1))],
  },
  'the highest price of a martingale': {
    bot: martingale,
    open: (bot) => open.showPriceRange(bot, { base: 'BTC' }),
    fill: (user) => type(user, /^High/, priceAt(1.5)),
    button: /^Save$/,
    changeOnSecondDevice: (bot) =>
      changePriceRange(bot, 'BTC', { ...priceRangeOf(bot, 'BTC'), bottom: priceAt(0.5) }),
    stored: (bot) => Object.values(priceRangeOf(bot, 'BTC')),
    expected: () => [priceAt(1.5), priceAt(0.5)],
  },
  'the amount of a recurring purchase': {
    bot: plan,
    open: (bot) => open.showPlan(bot),
    fill: (user) => type(user, /^Each/, '77'),
    button: /^Save the change$/,
    changeOnSecondDevice: (bot) => {
      const { base, purchase } = purchaseOf(bot);
      return changePurchase(bot, base, purchase, { ...purchase, priceLimit: '90000' });
    },
    stored: (bot) => [purchaseOf(bot).purchase.amount, purchaseOf(bot).purchase.priceLimit],
    expected: () => ['77', '90000'],
  },
};

test.each(
  Object.entries(cases).flatMap(([name, testCase]) =>
    [false, true].map((isSeen) => ({ name, isSeen, testCase })),
  ),
)(
  'changing $name is sent after the user has seen the other field, which a second device has set (update received: $isSeen)',
  async ({ isSeen, testCase }) => {
    const bot = await testCase.bot();
    testCase.open(bot);
    const onDone = vi.fn();
    await renderSheet(onDone);
    // `pointerEventsCheck: 0` also clicks elements that ignore the pointer.
    const user = userEvent.setup({ pointerEventsCheck: 0 });
    const send = async () => {
      await testCase.fill(user);
      const button = await screen.findByRole('button', { name: testCase.button });
      // Some changes are checked by the server first.
      await waitFor(() => expect(button.getAttribute('aria-disabled')).not.toBe('true'));
      await user.click(button);
    };
    await testCase.changeOnSecondDevice(bot);
    // Reading the bot updates the app's record of it.
    const changed = await (isSeen ? readLatest : readUnnoticed)(bot);
    const findOutdatedToast = watchToasts();
    await send();
    await findOutdatedToast();
    expect([onDone.mock.calls, testCase.stored(await readLatest(bot))]).toEqual([
      [],
      testCase.stored(changed),
    ]);
    await send();
    await waitFor(() => expect(onDone).toHaveBeenCalled());
    expect(testCase.stored(await readLatest(bot))).toEqual(testCase.expected());
  },
);

test('a field that a second device has changed, too, shows the new value, and the user confirms again', async () => {
  const bot = await martingale();
  open.showPriceRange(bot, { base: 'BTC' });
  const onDone = vi.fn();
  await renderSheet(onDone);
  const findOutdatedToast = watchToasts();
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  await type(user, /^High/, priceAt(1.5));
  await changePriceRange(bot, 'BTC', { ...priceRangeOf(bot, 'BTC'), top: priceAt(1.4) });
  const save = async () => user.click(await screen.findByRole('button', { name: /^Save$/ }));
  await save();
  const highest = () => screen.getByRole<HTMLInputElement>('textbox', { name: /^High/ }).value;
  await waitFor(() => expect(highest()).toBe(priceAt(1.4)));
  await findOutdatedToast();
  expect(priceRangeOf(await readLatest(bot), 'BTC').top).toBe(priceAt(1.4));
  expect(onDone).not.toHaveBeenCalled();
  await type(user, /^High/, priceAt(1.5));
  await save();
  await waitFor(() => expect(onDone).toHaveBeenCalled());
  expect(priceRangeOf(await readLatest(bot), 'BTC').top).toBe(priceAt(1.5));
});

/** Closes a quarter of the position once the price reaches `condition`. `of(true)` accepts a reduction without a payout. */
const reduceAt = (bot: ExchangeOrder, condition: string) => {
  const amount = new SafeDecimal(bot.exchangeGridV4FuturesOrder?.position ?? 0).div(4).toFixed(5);
  return reducePosition(bot, { amount, condition }, () => of(true), withoutReport);
};

/** `undefined`: no callback for the accepted request. */
const takeOutMargin = (bot: ExchangeOrder) =>
  transferMargin(bot, { direction: 'out', amount: '50' }, undefined, withoutReport);

test.each<{
  name: string;
  /** Changes the bot before the sheet opens. */
  prepare?: (bot: ExchangeOrder) => Promise<unknown>;
  open: (bot: ExchangeOrder) => unknown;
  fill?: (user: UserEvent) => Promise<unknown>;
  button: RegExp;
  changeOnSecondDevice: (bot: ExchangeOrder) => Promise<unknown>;
  /** Text on the selected tab, which remains selected when the form opens again. */
  tabText?: RegExp;
  /** Typed text that the form still has when it opens again. */
  typed?: string;
}>([
  {
    name: 'adding money at another leverage',
    open: open.showFuturesAdd,
    fill: (user) => type(user, /^Amount/, '100'),
    button: /^Add 100/,
    changeOnSecondDevice: (bot) =>
      changeLeverage(bot, { leverage: '3', returned: new SafeDecimal(0) }, withoutReport),
  },
  {
    name: 'replacing a pending reduction',
    open: open.showFuturesReduce,
    fill: async (user) => {
      await user.click(await screen.findByRole('tab', { name: 'At a price' }));
      await type(user, /^How much/, '0.001');
      await type(user, /^Trigger price/, priceAt(1.1));
    },
    button: /^Reduce by/,
    changeOnSecondDevice: (bot) => reduceAt(bot, priceAt(1.05)),
    tabText: /^Another reduction is waiting/,
  },
  {
    name: 'taking out margin',
    open: open.showMarginSettingSheet,
    fill: async (user) => {
      await user.click(await screen.findByRole('tab', { name: 'Take out' }));
      await type(user, /./, '40');
    },
    button: /^Take out 40/,
    changeOnSecondDevice: takeOutMargin,
    tabText: /^Liquidation price after taking out/,
    typed: '40',
  },
  {
    name: 'changing the leverage',
    open: open.showLeverage,
    fill: (user) => type(user, /^Leverage/, '4'),
    button: /^Change/,
    changeOnSecondDevice: takeOutMargin,
  },
  {
    name: 'pausing',
    open: open.showFuturesPause,
    button: /^Pause$/,
    changeOnSecondDevice: takeOutMargin,
  },
  {
    name: 'pausing at a price',
    open: open.showFuturesPause,
    fill: async (user) => {
      await user.click(await screen.findByRole('tab', { name: 'At a price' }));
      await type(user, /^Above/, priceAt(1.1));
    },
    button: /^Set the prices$/,
    changeOnSecondDevice: takeOutMargin,
    tabText: /^Set the prices$/,
  },
  {
    name: 'resuming',
    prepare: (bot) => pauseGrid(bot, {}, withoutReport),
    open: open.ShowGridFuturesResumePosition,
    button: /^Resume$/,
    changeOnSecondDevice: takeOutMargin,
  },
])('asks again before $name, after a change on a second device', async (testCase) => {
  const created = await futuresGrid('long');
  await transferMargin(created, { direction: 'in', amount: '100' }, undefined, withoutReport);
  await testCase.prepare?.(await readLatest(created));
  const bot = await readLatest(created);
  testCase.open(bot);
  const onDone = vi.fn();
  await renderSheet(onDone);
  const findOutdatedToast = watchToasts();
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  await testCase.fill?.(user);
  await testCase.changeOnSecondDevice(bot);
  // The sheet receives the update, but the user may not have noticed it.
  const changed = await readLatest(bot);
  const button = await screen.findByRole('button', { name: testCase.button });
  await waitFor(() => expect(button.getAttribute('aria-disabled')).not.toBe('true'));
  await user.click(button);
  await findOutdatedToast();
  expect(onDone).not.toHaveBeenCalled();
  // The server still has the values from the second device, as the user's change wasn't sent.
  const { quote_investment, extra_margin, leverage, invest_out_triggers, trigger_pause_price_up } =
    changed.exchangeGridV4FuturesOrder ?? {};
  expect(await readLatest(bot)).toMatchObject({
    innerStatus: changed.innerStatus,
    exchangeGridV4FuturesOrder: {
      quote_investment,
      extra_margin,
      leverage,
      invest_out_triggers,
      trigger_pause_price_up,
    },
  });
  if (testCase.tabText) await screen.findByText(testCase.tabText);
  if (testCase.typed) await screen.findByDisplayValue(testCase.typed);
});

test('a second tap does not confirm the stop-loss that a second device has set', async () => {
  const bot = await futuresGrid('long');
  open.ShowGridFuturesSLTPTradingSheet(bot, { side: 'sl' });
  const onDone = vi.fn();
  await renderSheet(onDone);
  const findOutdatedToast = watchToasts();
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  const button = () => screen.getByRole('button', { name: /^Set stop-loss$/ });
  await type(user, /^Price/, priceAt(0.7));
  const otherStop = { stop_type: 'price', price: priceAt(0.6) } as const;
  await changeStop(bot, 'stop-loss', otherStop, noProblem, withoutReport);
  await user.click(button());
  await findOutdatedToast();
  await screen.findByDisplayValue(priceAt(0.6));
  expect(button().getAttribute('aria-disabled')).toBe('true');
  await type(user, /^Price/, priceAt(0.7));
  await user.click(button());
  await waitFor(() => expect(onDone).toHaveBeenCalled());
  expect((await readLatest(bot)).exchangeGridV4FuturesOrder?.stop).toBe(Number(priceAt(0.7)));
});

const hedge = () => {
  const pair = { base: 'BTC.PERP', quote: 'USDT' };
  const side = {
    ...pair,
    top: priceAt(1.2),
    bottom: priceAt(0.8),
    row: 20,
    grid_type: 'geometric',
    leverage: '2',
    quote_investment: '300',
  };
  return create({
    type: 'future_hedge_grid',
    ...pair,
    long: { ...side, trend: 'long' },
    short: { ...side, trend: 'short' },
  });
};

test('a stop-loss of a hedge is only set after the user has seen that one of its grids has ended', async () => {
  const bot = await hedge();
  open.showHedgeStop(bot, { side: 'sl', of: 'all' });
  const onDone = vi.fn();
  await renderSheet(onDone);
  const findOutdatedToast = watchToasts();
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  const setStop = async () => {
    await type(user, /./, priceAt(0.7));
    await user.click(screen.getByRole('button', { name: /^Set stop-loss$/ }));
  };
  // A second device closes the short grid.
  await firstValueFrom(cancelOrderObservable(bot, { short: { convert_into_earn_coin: true } }));
  await setStop();
  await findOutdatedToast();
  await screen.findByText('Ended');
  expect(botData(await readLatest(bot)).loss_stop).toBeFalsy();
  expect(onDone).not.toHaveBeenCalled();
  await setStop();
  await waitFor(() => expect(onDone).toHaveBeenCalled());
  expect(botData(await readLatest(bot)).loss_stop).toBe(priceAt(0.7));
});

test('rejects a stop-loss of a hedge beyond the liquidation price of its only running grid', async () => {
  const bot = await hedge();
  await firstValueFrom(cancelOrderObservable(bot, { long: { convert_into_earn_coin: true } }));
  open.showHedgeStop(await readLatest(bot), { side: 'sl', of: 'all' });
  await renderSheet(() => {});
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  const problem = /^The bot may be liquidated before its stop-loss/;
  await type(user, /^Price/, priceAt(1.25));
  expect(screen.queryByText(problem)).toBeNull();
  await type(user, /^Price/, priceAt(3));
  expect(screen.getByText(problem)).toBeTruthy();
});

const transferInvestment = ({ id, orderType }: ExchangeOrder, direction: 'in' | 'out', amount: string) =>
  firstValueFrom(transferProfit(orderType, id, { type: 'investment', direction, amount, coin: 'USDT' }));

test('a stop-loss of a spot grid is only set for the displayed loss', async () => {
  const bot = await create({
    type: 'grid_v5',
    base: 'BTC',
    quote: 'USDT',
    top: priceAt(1.2),
    bottom: priceAt(0.8),
    row: 20,
    grid_type: 'geometric',
    trend: 'long',
    earn_coin: 'USDT',
    base_total_investment: '0',
    quote_total_investment: '500',
  });
  const setStop = (displayed: ExchangeOrder, stop: string) =>
    changeGridStop(displayed, 'stop-loss', { stop_type: 'price', price: stop }, '', noProblem);
  await transferInvestment(bot, 'in', '2000');
  expect(await setStop(bot, priceAt(0.7))).toMatchObject({
    status: 'rejected',
    error: expect.any(OutdatedError),
  });
  const latest = await readLatest(bot);
  expect(await setStop(latest, priceAt(0.7))).toMatchObject({ status: 'accepted' });
});

test('the menu of an arbitrage does not stop a withdrawal that a second device has started since', async () => {
  const orderTypes = ['fsa'];
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes }));
  if (!orders[0]) throw new Error('There is no arbitrage');
  await transferInvestment(orders[0], 'in', '400');
  const interrupt = botActionsFor(await readLatest(orders[0])).find(({ key }) => key === 'interrupt');
  // The addition ends.
  await simulate('clock', { shift: 5000 });
  await transferInvestment(orders[0], 'out', '400');
  const findOutdatedToast = watchToasts();
  // Menus pass the latest record.
  interrupt?.run(await readLatest(orders[0]));
  await findOutdatedToast();
  expect(botData(await readLatest(orders[0])).reducing_position).toBe(true);
});

test('rejects a highest price below the lowest one, which a second device has set meanwhile', async () => {
  const bot = await martingale();
  const displayedRange = priceRangeOf(bot, 'BTC');
  await changePriceRange(bot, 'BTC', { ...displayedRange, bottom: priceAt(0.9) });
  expect(await changePriceRange(bot, 'BTC', { ...displayedRange, top: priceAt(0.8) })).toMatchObject({
    status: 'rejected',
  });
  expect(priceRangeOf(await readLatest(bot), 'BTC')).toEqual({ ...displayedRange, bottom: priceAt(0.9) });
});

test('a form that a closing grid rejects is replaced by the reason', async () => {
  const bot = await futuresGrid('long');
  const stop = { stop_type: 'price_limit', price: priceAt(0.95), limitPrice: priceAt(0.94) } as const;
  await changeStop(bot, 'stop-loss', stop, noProblem, withoutReport);
  open.showFuturesAdd(await readLatest(bot));
  await renderSheet(() => {});
  await screen.findByRole('textbox', { name: /^Amount/ });
  // Passes the stop and its limit price.
  await simulate('price', { coin: 'BTC', factor: 0.9 });
  await simulate('clock', { shift: 3000 });
  await readLatest(bot);
  await screen.findByText(/^Its stop-loss was reached: it waits to close at/);
  expect(screen.queryByRole('textbox')).toBeNull();
});
