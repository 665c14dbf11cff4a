import { waitFor, screen } from '@testing-library/react';
import userEvent, { type UserEvent } from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { changePriceRange, priceRangeOf } from '@/bot/change/adjust/priceRange';
import { latestOf } from '@/bot/change/changesForTests';
import { pauseGrid } from '@/bot/change/pause/pauseFuturesGrid';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { futuresGrid, martingale, noProblem, priceAt, withoutReport } from './botsForTests';
import * as open from './openers';
import { renderSheet, tap, type, watchOutdatedToast } from './sheetForTests';

// A sheet sends two fields together, such as both stop-losses of a neutral grid. While the user changes one, a second device
// changes the other.

vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

interface Case {
  start: () => Promise<ExchangeOrder>;
  openSheet: (bot: ExchangeOrder) => unknown;
  /** Fills in one of the two fields. */
  fill: (user: UserEvent) => Promise<unknown>;
  button: RegExp;
  /** Changes the other field on a second device. */
  changeOnSecondDevice: (bot: ExchangeOrder) => Promise<unknown>;
  /** Name of the changed value in the toast. */
  changedValue: string;
  /** Both fields in the bot's record. */
  fieldsOf: (bot: ExchangeOrder) => readonly unknown[];
  /** Both fields after both changes. */
  expectedFields: () => readonly unknown[];
}

const cases: Record<string, Case> = {
  'the upper stop-loss of a neutral grid': {
    start: () => futuresGrid('no_trend'),
    openSheet: (bot) => open.ShowGridFuturesSLTPTradingSheet(bot, { side: 'sl' }),
    fill: (user) => type(user, /^Upper/, priceAt(1.3)),
    button: /^Set stop-loss$/,
    changedValue: 'Stop-loss',
    changeOnSecondDevice: (bot) =>
      changeStop(bot, 'stop-loss', { stop_type: 'price', price: priceAt(0.7) }, noProblem, withoutReport),
    fieldsOf: ({ exchangeGridV4FuturesOrder: grid }) => [grid?.stop, grid?.stopHigh],
    expectedFields: () => [Number(priceAt(0.7)), Number(priceAt(1.3))],
  },
  'the upper price at which a grid pauses': {
    start: () => futuresGrid('no_trend'),
    openSheet: (bot) => open.showFuturesPause(bot),
    fill: async (user) => {
      await user.click(await screen.findByRole('tab', { name: 'At a price' }));
      await type(user, /^Above/, priceAt(1.1));
    },
    button: /^Set the prices$/,
    changedValue: 'Pause price',
    changeOnSecondDevice: (bot) => pauseGrid(bot, { down: priceAt(0.9) }, withoutReport),
    fieldsOf: ({ exchangeGridV4FuturesOrder: grid }) => [
      grid?.trigger_pause_price_down,
      grid?.trigger_pause_price_up,
    ],
    expectedFields: () => [Number(priceAt(0.9)), Number(priceAt(1.1))],
  },
  'the highest price of a martingale': {
    start: () => martingale(),
    openSheet: (bot) => open.showPriceRange(bot, { base: 'BTC' }),
    fill: (user) => type(user, /^High/, priceAt(1.5)),
    button: /^Save$/,
    changedValue: 'Price range',
    changeOnSecondDevice: (bot) =>
      changePriceRange(bot, 'BTC', { ...priceRangeOf(bot, 'BTC'), bottom: priceAt(0.5) }),
    fieldsOf: (bot) => Object.values(priceRangeOf(bot, 'BTC')),
    expectedFields: () => [priceAt(1.5), priceAt(0.5)],
  },
};

/** Reads a bot without updating the record that open sheets display. */
const readUnnoticed = async ({ id, orderType }: ExchangeOrder) => {
  const { gridOrder } = await firstValueFrom(queryGridOrderBasicByIdWithRestApi(id, orderType));
  return gridOrder;
};

test.each(
  Object.entries(cases).flatMap(([name, testCase]) => [
    { name, testCase, update: 'received', readBot: latestOf },
    { name, testCase, update: 'not received', readBot: readUnnoticed },
  ]),
)(
  'sends $name only after the user has seen the change of the other field (update $update)',
  async ({ testCase, readBot }) => {
    const { changedValue, fieldsOf } = testCase;
    const bot = await testCase.start();
    testCase.openSheet(bot);
    const onDone = vi.fn();
    await renderSheet(onDone);
    await testCase.changeOnSecondDevice(bot);
    const fieldsOfSecondDevice = fieldsOf(await readBot(bot));

    // The first tap only shows what has changed.
    const findOutdatedToast = watchOutdatedToast();
    // `pointerEventsCheck: 0` also clicks elements that ignore the pointer.
    const user = userEvent.setup({ pointerEventsCheck: 0 });
    await testCase.fill(user);
    await tap(user, testCase.button);
    await findOutdatedToast(changedValue);
    expect(onDone).not.toHaveBeenCalled();
    expect(fieldsOf(await latestOf(bot))).toEqual(fieldsOfSecondDevice);

    // The second one sends the user's change, and keeps that of the second device.
    await tap(user, testCase.button);
    await waitFor(() => expect(onDone).toHaveBeenCalled());
    expect(fieldsOf(await latestOf(bot))).toEqual(testCase.expectedFields());
  },
);
