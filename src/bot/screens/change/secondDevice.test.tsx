import { act, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent, { type UserEvent } from '@testing-library/user-event';
import { firstValueFrom, map, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { $num } from '@/base/texts/numbers';
import { botData } from '@/bot/card/botState';
import { changePriceRange, priceRangeOf } from '@/bot/change/adjust/priceRange';
import { firstOf, latestOf } from '@/bot/change/changesForTests';
import { changeLeverage } from '@/bot/change/leverage/changeLeverage';
import { transferMargin } from '@/bot/change/money/margin';
import { pauseGrid } from '@/bot/change/pause/pauseFuturesGrid';
import { reducePosition } from '@/bot/change/position/reduce';
import { changeCoinsAfterStop, coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useToasts } from '@/component/toast/toasts';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { botActionsFor } from './actions/botActionsFor';
import {
  simulate,
  priceAt,
  futuresGrid,
  spotGrid,
  martingale,
  withoutReport,
  noProblem,
  transferInvestment,
  renderSheet,
  type,
} from './botsForTests';
import * as open from './openers';

// While a sheet is open, a second device changes the same bot.

vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

/** Like `latestOf`, but open forms don't receive the record. */
const readUnnoticed = ({ id, orderType }: ExchangeOrder) =>
  firstValueFrom(queryGridOrderBasicByIdWithRestApi(id, orderType).pipe(map(({ gridOrder }) => gridOrder)));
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
    bot: () => futuresGrid('no_trend'),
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
    bot: () => futuresGrid('no_trend'),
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
    bot: () => martingale(),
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
    const changed = await (isSeen ? latestOf : readUnnoticed)(bot);
    const findOutdatedToast = watchToasts();
    await testCase.fill(user);
    await send();
    await findOutdatedToast(testCase.changed);
    expect([onDone.mock.calls, testCase.stored(await latestOf(bot))]).toEqual([[], testCase.stored(changed)]);
    await send();
    await waitFor(() => expect(onDone).toHaveBeenCalled());
    expect(testCase.stored(await latestOf(bot))).toEqual(testCase.expected());
  },
);

/** Closes a quarter of the position once the price reaches `condition`. `of(true)` accepts a reduction without a payout. */
const reduceAt = (bot: ExchangeOrder, condition: string) => {
  const amount = new SafeDecimal(bot.exchangeGridV4FuturesOrder?.position ?? 0).div(4).toFixed(5);
  return reducePosition(bot, { amount, condition }, () => of(true), withoutReport);
};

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
  await testCase.prepare?.(await latestOf(created));
  const bot = await latestOf(created);
  testCase.open(bot);
  const onDone = vi.fn();
  await renderSheet(onDone);
  const findOutdatedToast = watchToasts();
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  await testCase.fill?.(user);
  await testCase.changeOnSecondDevice(bot);
  // The sheet receives the update, but the user may not have noticed it.
  const changed = await latestOf(bot);
  const button = await screen.findByRole('button', { name: testCase.button });
  await waitFor(() => expect(button.getAttribute('aria-disabled')).not.toBe('true'));
  await user.click(button);
  await findOutdatedToast(testCase.changed);
  expect(onDone).not.toHaveBeenCalled();
  // The server still has the values from the second device, as the user's change wasn't sent.
  const { quote_investment, extra_margin, leverage, invest_out_triggers, trigger_pause_price_up } =
    changed.exchangeGridV4FuturesOrder ?? {};
  expect(await latestOf(bot)).toMatchObject({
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
  expect((await latestOf(bot)).exchangeGridV4FuturesOrder?.stop).toBe(Number(priceAt(0.6)));
  await user.click(button());
  await waitFor(() => expect(onDone).toHaveBeenCalled());
  expect((await latestOf(bot)).exchangeGridV4FuturesOrder?.stop).toBe(Number(priceAt(0.7)));
});

test('does not undo what a second device has chosen for the coins after a stop', async () => {
  const bot = await spotGrid({ profit_stop: priceAt(1.3) });
  open.showCoinsAfterStop(bot);
  await renderSheet();
  const button = await screen.findByRole('button', { name: 'Save the change' });
  await act(async () => {
    await changeCoinsAfterStop(bot, { takeProfit: 'NOT_SELL' });
    await latestOf(bot);
  });
  expect(coinsAfterStopOf(await latestOf(bot)).takeProfit).toBe('NOT_SELL');
  expect(button.getAttribute('aria-disabled')).toBe('true');
});

test('the menu of an arbitrage does not stop a withdrawal that a second device has started since', async () => {
  const bot = await firstOf('fsa');
  await transferInvestment(bot, 'in', '400');
  const interrupt = botActionsFor(await latestOf(bot)).find(({ key }) => key === 'interrupt');
  // The addition ends.
  await simulate('clock', { shift: 5000 });
  await transferInvestment(bot, 'out', '400');
  const findOutdatedToast = watchToasts();
  // Menus pass the latest record.
  interrupt?.run(await latestOf(bot));
  await findOutdatedToast('Direction');
  expect(botData(await latestOf(bot)).reducing_position).toBe(true);
});

test('rejects a highest price below the lowest one, which a second device has set meanwhile', async () => {
  const bot = await martingale();
  const displayedRange = priceRangeOf(bot, 'BTC');
  await changePriceRange(bot, 'BTC', { ...displayedRange, bottom: priceAt(0.9) });
  expect(await changePriceRange(bot, 'BTC', { ...displayedRange, top: priceAt(0.8) })).toMatchObject({
    status: 'rejected',
  });
  expect(priceRangeOf(await latestOf(bot), 'BTC')).toEqual({ ...displayedRange, bottom: priceAt(0.9) });
});
