/*
 * Sends changes based on a record that is no longer current, and expects them to be accepted all
 * the same. Each row of the table supplies its own steps, and one test body runs them in a fixed
 * order: start the bot, place the earlier order, read the displayed record, let the exchange act,
 * read the latest record, send the change. The two tests at the end render sheets instead, and
 * check the texts that they derive from a typed stop-loss.
 */
import { act, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { positionChange } from '@/bot/arbitrage/positionChange';
import { isPaused } from '@/bot/card/botState';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { firstOf, latestOf } from '@/bot/change/changesForTests';
import { changeAutoReinvest } from '@/bot/change/money/autoReinvest';
import { transferMargin } from '@/bot/change/money/margin';
import { commitReinvestment } from '@/bot/change/money/reinvest';
import { pauseGrid } from '@/bot/change/pause/pauseFuturesGrid';
import { interruptPosition } from '@/bot/change/position/interruptPosition';
import { changePercentStop } from '@/bot/change/stops/changePercentStop';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { changeHedgeStop, isSideRunning } from '@/bot/change/stops/hedgeStops';
import { changeGridStop } from '@/bot/change/stops/spotGridStops';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ChangeOutcome } from '@/change/reportOutcome';
import {
  simulate,
  bitcoinPrice,
  priceAt,
  movePrice,
  futuresGrid,
  spotGrid,
  hedge,
  martingale,
  withoutReport,
  noProblem,
  transferInvestment,
} from './botsForTests';
import * as open from './openers';
import { renderSheet, type } from './sheetForTests';

// While a sheet is open, the price moves, and the exchange carries out what the user has ordered earlier.

vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

const addMargin = (bot: ExchangeOrder) =>
  transferMargin(bot, { direction: 'in', amount: '20' }, undefined, withoutReport);
/**
 * Half the price is far below the default fall to 0.95, so the new stop isn't reached itself.
 */
const setFuturesStop = (bot: ExchangeOrder) =>
  changeStop(bot, 'stop-loss', { stop_type: 'price', price: priceAt(0.5) }, noProblem, withoutReport);
const setSpotStop = (bot: ExchangeOrder) =>
  changeGridStop(bot, 'stop-loss', { stop_type: 'price', price: priceAt(0.5) }, '', noProblem);
/**
 * The default fall to 0.95 passes this stop at 0.98. It ends the long grid, and leaves the short
 * one to be changed.
 */
const endLongGrid = (bot: ExchangeOrder) =>
  changeHedgeStop(
    bot,
    { name: 'stop-loss', part: 'long' },
    { stop_type: 'price', price: priceAt(0.98) },
    noProblem,
    withoutReport,
  );
const hasLongEnded = (bot: ExchangeOrder) => !isSideRunning(bot, 'long');

test.each<{
  name: string;
  start: () => Promise<ExchangeOrder>;
  /** What the user has ordered before the form opens. */
  order?: (bot: ExchangeOrder) => Promise<unknown>;
  /** Waits until the exchange acts, while the form is open. By default, the price falls. */
  wait?: () => Promise<unknown>;
  /**
   * Tested on the record that is read after `wait`, before the change is sent.
   */
  hasActed: (bot: ExchangeOrder) => boolean;
  /** Sends the form. */
  change: (bot: ExchangeOrder) => Promise<ChangeOutcome>;
}>([
  {
    name: 'set the stop-loss of a futures grid that has started at its price',
    start: () => futuresGrid('long', { condition: priceAt(0.98) }),
    // Compares with `false` because a missing grid gives `undefined`, which must not count as
    // started.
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
    // This stop is a signed percentage, not a price as for the grids.
    change: (bot) => changePercentStop(bot, 'stopLoss', '-50', noProblem),
  },
  {
    name: 'set the stop-loss of a spot grid that has reinvested its profit',
    start: () => spotGrid(),
    order: (bot) => changeAutoReinvest(bot, true),
    wait: async () => {
      // The grid buys at the low prices and sells at the high ones, until its profit is large enough to be reinvested.
      for (const factor of [0.85, 1.35, 0.74, 1.35, 0.74, 1.2]) await movePrice(factor);
    },
    // A missing value becomes NaN, which isn't greater than 0, so the check fails instead of
    // passing by accident.
    hasActed: ({ exchangeGridV5Order: grid }) => Number(grid?.profit_reinvest) > 0,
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
    // The fall to 0.95 reaches the stop at 0.98, but also passes the limit of 0.97. A long
    // position can't be sold at 0.97 while the price is 0.95, so the close stays pending.
    order: (bot) =>
      changeStop(
        bot,
        'stop-loss',
        { stop_type: 'price_limit', price: priceAt(0.98), limitPrice: priceAt(0.97) },
        noProblem,
        withoutReport,
      ),
    hasActed: ({ exchangeGridV4FuturesOrder: grid }) => grid?.tpsl_close_pending === true,
    // The empty price removes the stop.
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
    // A short grid loses when the price rises, so its stop-loss is above the price.
    change: (bot) =>
      changeHedgeStop(
        bot,
        { name: 'stop-loss', part: 'short' },
        { stop_type: 'price', price: priceAt(1.3) },
        noProblem,
        withoutReport,
      ),
  },
  {
    name: 'reinvest the profit of a futures grid whose range has followed the price',
    start: () => futuresGrid('long', { moving_trailing_up_param: '0.01', moving_indicator_type: 'sma' }),
    // Replaces the default fall, since the range only follows a rising price here. The clock
    // advances after the rise, so that the new price is already there when the time passes.
    wait: async () => {
      await movePrice(1.3);
      await simulate('clock', { shift: 60_000 });
    },
    // The range has followed if its upper end is at most 3% below the price.
    hasActed: ({ exchangeGridV4FuturesOrder: grid }) => Number(grid?.high) > bitcoinPrice() * 0.97,
    change: (bot) => commitReinvestment(bot, false, withoutReport),
  },
  {
    name: 'stop an arbitrage from adding funds, some of which are already invested',
    start: () => firstOf('fsa'),
    order: (bot) => transferInvestment(bot, 'in', '400'),
    wait: () => simulate('clock', { shift: 1000 }),
    // The addition must still be in progress, otherwise there would be nothing left to interrupt.
    hasActed: (bot) => positionChange(bot) === 'adding',
    change: interruptPosition,
  },
])(
  'an open form can still $name',
  async ({ start, order, wait = () => movePrice(0.95), hasActed, change }) => {
    const bot = await start();
    await order?.(bot);
    // Read after the user's order but before the exchange acts on it: this is what the open form
    // displays.
    const displayed = await latestOf(bot);
    await wait();
    const latest = await latestOf(bot);
    // Without this check, a row whose event never happened could pass as an ordinary change.
    expect(hasActed(latest)).toBe(true);
    // Combines the current state with the record from the opening of the form, so the change can
    // tell what the user saw from what is true now.
    const outcome = await change({ ...latest, recordWhenOpened: displayed });
    expect(outcome).toMatchObject({ status: 'accepted' });
    // A reinvestment can be accepted without investing anything.
    expect(outcome).not.toMatchObject({ reply: { failReason: expect.any(String) } });
  },
);

test('compares a typed stop-loss with each new price', async () => {
  open.ShowGridFuturesSLTPTradingSheet(await futuresGrid('long'), { side: 'sl' });
  await renderSheet();
  await type(userEvent.setup(), /^Price/, priceAt(0.7));
  await screen.findByText(/price now -(29\.9|30)/);
  // The stop stays at 0.7 while the price falls to 0.9. 0.7 / 0.9 is about 0.778, so the distance
  // shrinks from 30% to 22%. `act` lets React apply the new price before the text is searched.
  await act(() => movePrice(0.9));
  expect(await screen.findByText(/price now -22/)).toBeTruthy();
});

test('rejects a stop-loss of a hedge beyond the liquidation price of its only running grid', async () => {
  const bot = await hedge();
  // Ends the long grid only. The remaining short one is liquidated by a rising price, which is why
  // both prices typed below are above the current one.
  await firstValueFrom(cancelOrderObservable(bot, { long: { convert_into_earn_coin: true } }));
  open.showHedgeStop(await latestOf(bot), { stop: 'sl', part: 'all' });
  await renderSheet();
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  const problem = /^The bot may be liquidated before its stop-loss/;
  await type(user, /^Price/, priceAt(1.25));
  expect(screen.queryByText(problem)).toBeNull();
  // The liquidation price is between the two typed prices: 1.25 gives no warning, 3 does.
  await type(user, /^Price/, priceAt(3));
  expect(screen.getByText(problem)).toBeTruthy();
});
