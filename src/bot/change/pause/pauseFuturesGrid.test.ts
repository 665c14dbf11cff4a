/*
 * Opens futures grids on a simulated exchange, then pauses, resumes and changes them and checks
 * the state that the server returns. The changes take a bot as it was last read, so the tests call
 * `read` before the next change, except where an outdated bot is the point. `resumeGrid` also
 * takes a callback, which it asks when a stop has been passed during the pause. The tests pass one
 * that declines, or one that fails if it is asked at all.
 */
import { firstValueFrom, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { readBot } from '@/bot/change/readBot';
import {
  accepted,
  closeGrid,
  gridExchangeForTests,
  gridOf,
  ignoreOutcome,
  openGrid,
  read,
  reinvest,
  setPrice,
  setStop,
} from '@/bot/change/runningGridsForTests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { latestPrice } from '@/market/ticker/latestPrice';
import { cancelPause, pauseGrid, resumeGrid } from './pauseFuturesGrid';

const { movePrice } = gridExchangeForTests();

/** Price of the grid's start, multiplied by a factor. */
const priceAt = (bot: ExchangeOrder, factor: number) => (gridOf(bot).initPrice * factor).toFixed(1);

test('a stop-loss without a limit price replaces one with it', async () => {
  const bot = await openGrid();
  const at = (factor: number) => priceAt(bot, factor);
  const limited = { stop_type: 'price_limit', price: at(0.7), limitPrice: at(0.69) } as const;
  expect(await setStop(bot, 'stop-loss', limited)).toMatchObject(accepted);
  const plain = { stop_type: 'price', price: at(0.7) } as const;
  expect(await setStop(await read(bot), 'stop-loss', plain)).toMatchObject(accepted);
  // The limit price must be reset to 0. If the one from the first stop-loss remained, the new stop
  // would still carry a limit.
  expect(gridOf(await read(bot))).toMatchObject({ loss_stop_type: 'price', loss_stop_limit_price: 0 });
  await closeGrid(bot);
});

test('new trigger prices for pausing replace the current ones, and can be cancelled', async () => {
  const bot = await openGrid();
  const at = (factor: number) => priceAt(bot, factor);
  // With trigger prices, the grid isn't paused at once: it keeps running while the price stays
  // between 80% and 120% of the initial price.
  expect(await pauseGrid(await read(bot), { up: at(1.2), down: at(0.8) }, ignoreOutcome)).toMatchObject(
    accepted,
  );
  expect(await pauseGrid(await read(bot), { down: at(0.8) }, ignoreOutcome)).toMatchObject(accepted);
  const { trigger_pause_price_up: up, trigger_pause_price_down: down } = gridOf(await read(bot));
  // The second change names only the lower price, and the upper one becomes 0, which means none.
  // The pair is replaced as a whole, not merged.
  expect([up, down]).toEqual([0, Number(at(0.8))]);
  expect(await cancelPause(await read(bot), ignoreOutcome)).toMatchObject(accepted);
  const after = await read(bot);
  // Neither trigger was reached, so cancelling leaves a running grid and only clears both prices.
  expect(after).toMatchObject({ isRunning: true, innerStatus: 'running' });
  expect(gridOf(after)).toMatchObject({ trigger_pause_price_up: 0, trigger_pause_price_down: 0 });
  await closeGrid(bot);
});

/** Fails the change if it asks about stops that would end the bot. */
const expectNoStop = (stops: readonly string[]) => throwError(() => new Error(stops.join()));

test.each([
  ['price', { stop_type: 'price' }, 0.9],
  ['profit', { stop_type: 'profit_amount', price: '-20' }, undefined],
] as const)(
  'asks before resuming a grid that has passed its stop-loss, a %s, during the pause',
  async (_, settings, factor) => {
    const bot = await openGrid();
    // The price stop is set at 90% of the latest price, and the price later falls to 85%. From
    // 100, for example, the stop is at 90 and the price ends at 85. The other case has no factor
    // and uses a loss of 20 instead.
    const price = factor ? String(Math.round(Number(latestPrice(bot)) * factor)) : '-20';
    await setStop(bot, 'stop-loss', { ...settings, price });
    await pauseGrid(await read(bot), { keepsStopLoss: false }, ignoreOutcome);
    setPrice(Number(latestPrice(bot)) * 0.85);
    // Stores the bot, from which the app calculates its profit.
    await firstValueFrom(readBot(bot));
    // Declines the question, so the grid must not resume: the result is `stopped` and the bot
    // stays paused.
    const ask = vi.fn(() => of(false));
    expect(await resumeGrid(await read(bot), ask, ignoreOutcome)).toMatchObject({ status: 'stopped' });
    expect(ask).toHaveBeenCalledWith(['stop-loss']);
    expect((await read(bot)).innerStatus).toBe('paused');
    await closeGrid(bot);
  },
);

test('asks before resuming a grid whose loss since a reinvestment exceeds its stop-loss', async () => {
  const bot = await openGrid({ quote_investment: '3000' });
  // Kept for later, as the test returns to exactly this price after the reinvestment.
  const openingPrice = Number(latestPrice(bot));
  await movePrice(1.05);
  setPrice(openingPrice * 1.05);
  // Reinvesting at the higher price turns the profit so far into investment. From here on, profit
  // and loss are counted from that price.
  expect(await reinvest(await read(bot), { canRemoveStop: false })).toMatchObject({
    reply: { failReason: null },
  });
  const stop = { stop_type: 'profit_amount', price: '-20' } as const;
  await setStop(await read(bot), 'stop-loss', stop);
  await pauseGrid(await read(bot), { keepsStopLoss: false }, ignoreOutcome);
  // At this price, the grid has lost its reinvested profit, but nothing in total.
  setPrice(openingPrice);
  await firstValueFrom(readBot(bot));
  const ask = vi.fn(() => of(false));
  // A check of the total profit would find no loss here and resume without asking. The loss since
  // the reinvestment is what must exceed the 20.
  expect(await resumeGrid(await read(bot), ask, ignoreOutcome)).toMatchObject({ status: 'stopped' });
  expect(ask).toHaveBeenCalledWith(['stop-loss']);
  await closeGrid(bot);
});

test('changes nothing if another device has already done the same', async () => {
  const rejected = { status: 'rejected', done: 0 };
  const bot = await openGrid();
  await pauseGrid(bot, {}, ignoreOutcome);
  // Uses the same `bot` as before, which still shows a running grid, like a device that hasn't
  // noticed the pause.
  expect(await pauseGrid(bot, {}, ignoreOutcome)).toMatchObject(rejected);
  const paused = await read(bot);
  expect(await resumeGrid(paused, expectNoStop, ignoreOutcome)).toMatchObject(accepted);
  // `paused` is outdated after the first resumption, so repeating it is rejected with nothing
  // done.
  expect(await resumeGrid(paused, expectNoStop, ignoreOutcome)).toMatchObject(rejected);
});

test('pauses and resumes a grid', async () => {
  const bot = await openGrid();
  expect(await pauseGrid(bot, {}, ignoreOutcome)).toMatchObject(accepted);
  expect((await read(bot)).innerStatus).toBe('paused');
  // Needs a fresh read, as `bot` still describes the running grid. No stop was set, so a question
  // would be an error.
  expect(await resumeGrid(await read(bot), expectNoStop, ignoreOutcome)).toMatchObject(accepted);
});
