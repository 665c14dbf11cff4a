import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent, { type UserEvent } from '@testing-library/user-event';
import { firstValueFrom, map, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { $num } from '@/base/texts/numbers';
import { positionChange } from '@/bot/arbitrage/positionChange';
import { botData, isPaused } from '@/bot/card/botState';
import { changePriceRange, priceRangeOf } from '@/bot/change/adjust/priceRange';
import { cancelOrderObservable, transferProfit } from '@/bot/change/botActions';
import { changeLeverage } from '@/bot/change/leverage/changeLeverage';
import { changeAutoReinvest } from '@/bot/change/money/autoReinvest';
import { transferMargin } from '@/bot/change/money/margin';
import { commitReinvestment } from '@/bot/change/money/reinvest';
import { pauseGrid } from '@/bot/change/pause/pauseFuturesGrid';
import { interruptPosition } from '@/bot/change/position/interruptPosition';
import { reducePosition } from '@/bot/change/position/reduce';
import { readBot } from '@/bot/change/readBot';
import { changeCoinsAfterStop, coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { changeHedgeStop, isSideRunning } from '@/bot/change/stops/hedgeStops';
import { changePercentStop } from '@/bot/change/stops/percentStops';
import { changeGridStop } from '@/bot/change/stops/spotGridStops';
import { createOrder } from '@/bot/create/createOrder';
import { queryAllBotOrdersV5, queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useToasts } from '@/component/toast/toasts';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { botActionsFor } from './actions/botActionsFor';
import * as open from './openers';

vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

// A fixed start time gives the same prices in each run.
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

// `amount`: decimals of amounts.
const pairs = ['BTC.PERP', 'BTC'].map((base) => pairForTests(`${base}/USDT`, { amount: 6 }));
/** Latest price of bitcoin. */
let price = 0;
const readPrices = async () => {
  for (const { base: b, quote: q } of pairs) {
    price = await firstValueFrom(querySymbolTicker(b, q));
    // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` the change.
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p: price, u: price, c: 0 }]);
  }
};
beforeEach(async () => {
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    allSymbols: pairs,
    symbolMap: new Map(pairs.map((pair) => [pair.symbol, pair])),
  });
  await readPrices();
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
const futuresGrid = (trend: 'long' | 'no_trend', more?: Data) =>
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
    ...more,
  });
const spotGrid = (more?: Data) =>
  create({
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
    ...more,
  });
const neutralGrid = () => futuresGrid('no_trend');
/** Purchases each time the price has fallen by 20%, and a take-profit of 90%. */
const ladder = { price_scale_type: 'percentage', price_scale_param: '0.2', take_profit_ratio: '0.9' };
const martingale = (more?: Data) =>
  create({
    type: 'martingale',
    quote: 'USDT',
    total_invest: '500',
    coins: [{ base: 'BTC', ...ladder, safety_orders: 1, volume_scale: '1', ...more }],
  });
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
/** Returns a function that waits for the toast that names what has changed. Ignores toasts of earlier tests. */
const watchToasts = () => {
  const { result } = renderHook(useToasts);
  const earlierToasts = result.current;
  return (changed: string) =>
    waitFor(() =>
      expect(result.current.filter((toast) => !earlierToasts.includes(toast))).toMatchObject([
        { text: expect.stringContaining(`so nothing new was sent: ${changed}`) },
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
  /** Name of the value that has changed. */
  changed: string;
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
    changed: 'Stop-loss',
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
    changed: 'Pause price',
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
    changed: 'Price range',
    changeOnSecondDevice: (bot) =>
      changePriceRange(bot, 'BTC', { ...priceRangeOf(bot, 'BTC'), bottom: priceAt(0.5) }),
    stored: (bot) => Object.values(priceRangeOf(bot, 'BTC')),
    expected: () => [priceAt(1.5), priceAt(0.5)],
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
      const button = await screen.findByRole('button', { name: testCase.button });
      // Some changes are checked by the server first.
      await waitFor(() => expect(button.getAttribute('aria-disabled')).not.toBe('true'));
      await user.click(button);
    };
    await testCase.changeOnSecondDevice(bot);
    // Reading the bot updates the app's record of it.
    const changed = await (isSeen ? readLatest : readUnnoticed)(bot);
    const findOutdatedToast = watchToasts();
    await testCase.fill(user);
    await send();
    await findOutdatedToast(testCase.changed);
    expect([onDone.mock.calls, testCase.stored(await readLatest(bot))]).toEqual([
      [],
      testCase.stored(changed),
    ]);
    await send();
    await waitFor(() => expect(onDone).toHaveBeenCalled());
    expect(testCase.stored(await readLatest(bot))).toEqual(testCase.expected());
  },
);

/** Closes a quarter of the position once the price reaches `condition`. `of(true)` accepts a reduction without a payout. */
const reduceAt = (bot: ExchangeOrder, condition: string) => {
  const amount = new SafeDecimal(bot.exchangeGridV4FuturesOrder?.position ?? 0).div(4).toFixed(5);
  return reducePosition(bot, { amount, condition }, () => of(true), withoutReport);
};

/** `undefined`: no callback for the accepted request. */
const changeToTriple = (bot: ExchangeOrder) =>
  changeLeverage(bot, { leverage: '3', returned: new SafeDecimal(0) }, withoutReport);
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
  /** Name of the value that has changed, with its new figure. */
  changed: string;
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
    changeOnSecondDevice: changeToTriple,
    changed: 'Leverage 3x',
    typed: '100',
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
    changed: 'Trigger price',
    typed: '0.001',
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
    changed: 'Margin',
    tabText: /^Liquidation price after taking out/,
    typed: '40',
  },
  {
    name: 'changing the leverage',
    open: open.showLeverage,
    fill: (user) => type(user, /^Leverage/, '4'),
    button: /^Change/,
    changeOnSecondDevice: changeToTriple,
    changed: 'Leverage 3x',
    typed: '4',
  },
  {
    name: 'resuming',
    prepare: (bot) => pauseGrid(bot, {}, withoutReport),
    open: open.ShowGridFuturesResumePosition,
    button: /^Resume$/,
    changeOnSecondDevice: (bot) =>
      changeStop(bot, 'stop-loss', { stop_type: 'profit_ratio', price: '-0.5' }, noProblem, withoutReport),
    changed: 'Stop-loss Profit',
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
  await findOutdatedToast(testCase.changed);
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

test('names the stop-loss that a second device has set, and keeps the typed one until the user confirms again', async () => {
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
  await findOutdatedToast(`Stop-loss ${$num(priceAt(0.6))}`);
  await screen.findByDisplayValue(priceAt(0.7));
  expect((await readLatest(bot)).exchangeGridV4FuturesOrder?.stop).toBe(Number(priceAt(0.6)));
  await user.click(button());
  await waitFor(() => expect(onDone).toHaveBeenCalled());
  expect((await readLatest(bot)).exchangeGridV4FuturesOrder?.stop).toBe(Number(priceAt(0.7)));
});

test('does not undo what a second device has chosen for the coins after a stop', async () => {
  const bot = await spotGrid({ profit_stop: priceAt(1.3) });
  open.showCoinsAfterStop(bot);
  await renderSheet(() => {});
  const button = await screen.findByRole('button', { name: 'Save the change' });
  await act(async () => {
    await changeCoinsAfterStop(bot, { takeProfit: 'NOT_SELL' });
    await readLatest(bot);
  });
  expect(coinsAfterStopOf(await readLatest(bot)).takeProfit).toBe('NOT_SELL');
  expect(button.getAttribute('aria-disabled')).toBe('true');
});

test('compares a typed stop-loss with each new price', async () => {
  open.ShowGridFuturesSLTPTradingSheet(await futuresGrid('long'), { side: 'sl' });
  await renderSheet(() => {});
  await type(userEvent.setup(), /^Price/, priceAt(0.7));
  await screen.findByText(/price now -(29\.9|30)/);
  await act(() => movePrice(0.9));
  expect(await screen.findByText(/price now -22/)).toBeTruthy();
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

const arbitrage = async () => {
  const orderTypes = ['fsa'];
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes }));
  if (!orders[0]) throw new Error('There is no arbitrage');
  return orders[0];
};

/** Changes the price of bitcoin, and lets the exchange act. */
const movePrice = async (factor: number) => {
  await simulate('price', { coin: 'BTC', factor });
  await simulate('clock', { shift: 3000 });
  await readPrices();
};
const addMargin = (bot: ExchangeOrder) =>
  transferMargin(bot, { direction: 'in', amount: '20' }, undefined, withoutReport);
const setFuturesStop = (bot: ExchangeOrder) =>
  changeStop(bot, 'stop-loss', { stop_type: 'price', price: priceAt(0.5) }, noProblem, withoutReport);
const setSpotStop = (bot: ExchangeOrder) =>
  changeGridStop(bot, 'stop-loss', { stop_type: 'price', price: priceAt(0.5) }, '', noProblem);
const endLongGrid = (bot: ExchangeOrder) =>
  changeHedgeStop(
    bot,
    { side: 'sl', of: 'long' },
    { stop_type: 'price', price: priceAt(0.98) },
    noProblem,
    withoutReport,
  );
const hasLongEnded = (bot: ExchangeOrder) => !isSideRunning(bot, 'long');

// The exchange carries out what the user has ordered earlier, while a form is open.
test.each<{
  name: string;
  start: () => Promise<ExchangeOrder>;
  order?: (bot: ExchangeOrder) => Promise<unknown>;
  /** Default: the price falls. */
  wait?: () => Promise<unknown>;
  hasActed: (bot: ExchangeOrder) => boolean;
  change: (bot: ExchangeOrder) => Promise<ChangeOutcome>;
}>([
  {
    name: 'set the stop-loss of a futures grid that has started at its price',
    start: () => futuresGrid('long', { condition: priceAt(0.98) }),
    hasActed: ({ exchangeGridV4FuturesOrder: grid }) => grid?.isConditionAndNotTriggered === false,
    change: setFuturesStop,
  },
  {
    name: 'set the stop-loss of a spot grid that has started at its price',
    start: () => spotGrid({ condition: priceAt(0.98) }),
    hasActed: ({ exchangeGridV5Order: grid }) => grid?.isConditionAndNotTriggered === false,
    change: setSpotStop,
  },
  {
    name: 'set the stop-loss of a martingale that has started at its price',
    start: () => martingale({ condition: priceAt(0.98) }),
    hasActed: ({ exchangeMTGOrder: record }) => record?.isConditionAndNotTriggered === false,
    change: (bot) => changePercentStop(bot, 'stopLoss', '-50', noProblem),
  },
  {
    name: 'set the stop-loss of a spot grid that has reinvested its profit',
    start: () => spotGrid(),
    order: (bot) => changeAutoReinvest(bot, true),
    wait: async () => {
      for (const factor of [0.85, 1.35, 0.74, 1.35, 0.74, 1.2]) await movePrice(factor);
    },
    hasActed: ({ exchangeGridV5Order: grid }) => Number(grid?.profitReinvest) > 0,
    change: setSpotStop,
  },
  {
    name: 'add margin to a futures grid that has paused at its price',
    start: () => futuresGrid('long'),
    order: (bot) => pauseGrid(bot, { down: priceAt(0.98) }, withoutReport),
    hasActed: isPaused,
    change: addMargin,
  },
  {
    name: 'remove a stop that was reached, and waits for its limit price',
    start: () => futuresGrid('long'),
    order: (bot) =>
      changeStop(
        bot,
        'stop-loss',
        { stop_type: 'price_limit', price: priceAt(0.98), limitPrice: priceAt(0.97) },
        noProblem,
        withoutReport,
      ),
    hasActed: ({ exchangeGridV4FuturesOrder: grid }) => grid?.tpsl_close_pending === true,
    change: (bot) =>
      changeStop(bot, 'stop-loss', { stop_type: 'price_limit', price: '' }, noProblem, withoutReport),
  },
  {
    name: 'add margin to a hedge after one of its grids has ended',
    start: hedge,
    order: endLongGrid,
    hasActed: hasLongEnded,
    change: addMargin,
  },
  {
    name: 'set the stop-loss of the other grid of a hedge',
    start: hedge,
    order: endLongGrid,
    hasActed: hasLongEnded,
    change: (bot) =>
      changeHedgeStop(
        bot,
        { side: 'sl', of: 'short' },
        { stop_type: 'price', price: priceAt(1.3) },
        noProblem,
        withoutReport,
      ),
  },
  {
    name: 'reinvest the profit of a futures grid whose range has followed the price',
    start: () => futuresGrid('long', { moving_trailing_up_param: '0.01', moving_indicator_type: 'sma' }),
    wait: async () => {
      await movePrice(1.3);
      await simulate('clock', { shift: 60_000 });
    },
    hasActed: ({ exchangeGridV4FuturesOrder: grid }) => Number(grid?.high) > price * 0.97,
    change: (bot) => commitReinvestment(bot, false, withoutReport),
  },
  {
    name: 'stop an arbitrage from adding funds, some of which are already invested',
    start: arbitrage,
    order: (bot) => transferInvestment(bot, 'in', '400'),
    wait: () => simulate('clock', { shift: 1000 }),
    hasActed: (bot) => positionChange(bot) === 'adding',
    change: interruptPosition,
  },
])(
  'an open form can still $name',
  async ({ start, order, wait = () => movePrice(0.95), hasActed, change }) => {
    const bot = await start();
    await order?.(bot);
    const displayed = await readLatest(bot);
    await wait();
    const latest = await readLatest(bot);
    expect(hasActed(latest)).toBe(true);
    const outcome = await change({ ...latest, opened: displayed });
    expect(outcome).toMatchObject({ status: 'accepted' });
    // A reinvestment can be accepted without investing anything.
    expect(outcome).not.toMatchObject({ reply: { failReason: expect.any(String) } });
  },
);

test('the menu of an arbitrage does not stop a withdrawal that a second device has started since', async () => {
  const bot = await arbitrage();
  await transferInvestment(bot, 'in', '400');
  const interrupt = botActionsFor(await readLatest(bot)).find(({ key }) => key === 'interrupt');
  // The addition ends.
  await simulate('clock', { shift: 5000 });
  await transferInvestment(bot, 'out', '400');
  const findOutdatedToast = watchToasts();
  // Menus pass the latest record.
  interrupt?.run(await readLatest(bot));
  await findOutdatedToast('Direction');
  expect(botData(await readLatest(bot)).reducing_position).toBe(true);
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
