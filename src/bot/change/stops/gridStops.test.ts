/*
 * Opens futures grids on a simulated exchange and follows their stops through later changes. The
 * tests first ask which stop a price would reach, then pass that answer to the change that has to
 * remove it. Bots are snapshots, so each result is checked on a bot that was read again. Prices
 * are mostly factors of the grid's own price, which puts them on a known side of the stops.
 */
import { of } from 'rxjs';
import { expect, test } from 'vitest';
import { adjustGrid } from '@/bot/change/adjust/adjustFuturesGrid';
import { addFundsParams } from '@/bot/change/position/add';
import { checkInvestInTriggerTPSL } from '@/bot/change/position/triggers';
import {
  accepted,
  closeGrid,
  coinMarginedPair,
  gridExchangeForTests,
  gridOf,
  ignoreOutcome,
  openGrid,
  read,
  reduce,
  setStop,
} from '@/bot/change/runningGridsForTests';
import { changeTriggerPrice, conflictingStops, startNow } from '@/bot/change/start/startFuturesGrid';
import { latestPrice } from '@/market/ticker/latestPrice';

const { simulate } = gridExchangeForTests();

test('a neutral grid reaches its stop-loss by the price, also if its range has grown beyond it', async () => {
  const bot = await openGrid({ trend: 'no_trend' });
  const price = Number(latestPrice(bot));
  const at = (factor: number) => String(Math.round(price * factor));
  const stop = { stop_type: 'price', price: at(0.98), stopLossHigh: at(1.02) } as const;
  await setStop(bot, 'stop-loss', stop);
  const latest = await read(bot);
  // The stops are at 0.98 and 1.02: 0.97 has passed the lower one, 1.03 the upper one, and 1
  // neither.
  expect([0.97, 1, 1.03].map((factor) => conflictingStops(latest, at(factor)))).toEqual([
    ['stop-loss'],
    [],
    ['stop-loss'],
  ]);
  await closeGrid(bot);
});

test('a pending change removes the stop that the grid would reach first', async () => {
  const bot = await openGrid();
  const at = (factor: number) => String(Math.round(gridOf(bot).initPrice * factor));
  await setStop(bot, 'stop-loss', { stop_type: 'price', price: at(0.9) });
  const profitStop = { stop_type: 'price', price: at(1.1) } as const;
  await setStop(await read(bot), 'stop-profit', profitStop);
  const stopped = await read(bot);
  // Turns every falsy result into undefined, so the value is either a stop name or missing.
  const conflictingStop = (factor: number) => checkInvestInTriggerTPSL(stopped, at(factor)) || undefined;
  expect([0.88, 0.95, 1.05, 1.15].map(conflictingStop)).toEqual([
    'stop-loss',
    undefined,
    undefined,
    'stop-profit',
  ]);

  // On its way down to 0.88, the price passes the stop-loss at 0.9, which would close the grid
  // before the addition.
  const addition = addFundsParams(stopped, { investment: '100', condition: at(0.88) });
  const add = (isConfirmed: boolean) =>
    adjustGrid(stopped, addition, ignoreOutcome, {
      conflictingStop: conflictingStop(0.88),
      // Plays the user's answer to the question whether the stop may be removed.
      confirmStopRemoval: () => of(isConfirmed),
    });
  // After a refusal nothing may have changed, so the stop-loss must still be there.
  expect(await add(false)).toMatchObject({ status: 'stopped' });
  // `stop` is the stop-loss, `trailing` the take-profit.
  expect(gridOf(await read(bot)).stop).toBeGreaterThan(0);
  expect(await add(true)).toMatchObject(accepted);
  expect(gridOf(await read(bot))).toMatchObject({
    stop: 0,
    trailing: Number(at(1.1)),
    invest_in_triggers: [{ condition: at(0.88) }],
  });
  // A quarter of the position, so the reduction leaves the grid open.
  const size = String(gridOf(bot).position / 4);
  const reduction = { amount: size, condition: at(1.15) };
  await reduce(await read(bot), reduction, {
    conflictingStop: conflictingStop(1.15),
  });
  expect(gridOf(await read(bot))).toMatchObject({
    trailing: 0,
    invest_out_triggers: [{ condition: at(1.15) }],
  });
});

test('changes the trigger of a waiting grid, and starts it without the stop that would close it', async () => {
  const stops = {
    loss_stop: '15000',
    loss_stop_type: 'price',
    profit_stop: '25000',
    profit_stop_type: 'price',
  };
  const bot = await openGrid({ condition: '20000', ...stops });
  expect(bot.exchangeGridV4FuturesOrder).toMatchObject({ isConditionAndNotTriggered: true, stop: 15_000 });
  expect(await changeTriggerPrice(bot, '21000', ignoreOutcome)).toMatchObject(accepted);
  // "-1": the grid starts when the price has fallen to the condition.
  expect(gridOf(await read(bot))).toMatchObject({ condition: 21_000, conditionDirection: '-1' });
  // The price is already far above 25,000.
  const conflictingStop = conflictingStops(bot, latestPrice(bot));
  // The stop-loss at 15,000 is still below the price, so it doesn't conflict and has to survive
  // the start.
  expect(conflictingStop).toEqual(['stop-profit']);
  // `bot` still has the old condition but the same stops, which is enough to find the conflict.
  // The start itself gets the bot with the new condition.
  expect(await startNow(await read(bot), conflictingStop, ignoreOutcome)).toMatchObject(accepted);
  const after = { isConditionAndNotTriggered: false, trailing: 0, stop: 15_000 };
  expect(gridOf(await read(bot))).toMatchObject(after);
});

// Inverting prices reverses their order, so a stop below the displayed price is above the price of
// the traded pair.
test.each(['short', 'no_trend'])(
  'the stop of a coin-margined grid is entered in displayed prices (%s)',
  async (trend) => {
    const ui_extra_data = JSON.stringify({ mode: 'coin_margin' });
    const bot = await openGrid({ ui_extra_data, trend, quote_investment: '0.02' }, coinMarginedPair);
    // In displayed prices, a short grid of this pair gains when BTC rises, so its stop-loss is below the price.
    const stop = { stop_type: 'price', price: '20010' } as const;
    expect(await setStop(bot, 'stop-loss', stop)).toMatchObject(accepted);
    // Gives the exchange time to act: a stop stored on the wrong side of the price could close the
    // grid before the next read.
    await simulate('clock', { shift: 5000 });
    // The stop read here may differ from 20,010 by less than 5, as a precision of -1 allows half
    // of 10.
    const after = await read(bot);
    expect(after.isRunning).toBe(true);
    // Not exactly 20,010: the server stores the inverted price in steps of the traded pair.
    expect(Number(gridOf(after).stop_for_ui)).toBeCloseTo(20_010, -1);
  },
);
