/*
 * Covers the time between reaching a stop and filling its closing order, which waits for a limit
 * price. `openStopCase` opens a bot and supplies the functions that set its stop, send actions and
 * multiply the price by a factor. The tests remember the length of the trade history and later ask
 * `openedSince` whether the bot has opened anything after that point. They also check that the
 * wait ends properly: by a fill, by removing the stop, or by another stop.
 */
import { expect, test } from 'vitest';
import { isJsonObject } from '../../market/wire';
import { checkBooks } from './forTests';
import { at, endedByStop, inverse, openStopCase, pauseWithoutStops, stopCases } from './stopsForTests';

const limited = Object.keys(stopCases).filter((name) => stopCases[name]!.limit);

test.each(limited)('a %s whose stop-loss waits for its limit price only closes', (name) => {
  // A factor below 1 puts the stop below the starting price, so this bot loses when the price
  // falls. The steps below use this to move away from the limit price or back to it.
  const isFalling = stopCases[name]!.stopFactor < 1;
  const { exchange, bot, act, setStop, step, reachStop, openedSince } = openStopCase(name);
  const investment = bot.pair.quote === 'BTC' ? '0.05' : '3000';
  setStop({ isLimited: true });
  // Would pause the grid without its stop.
  act('pause', {
    ...pauseWithoutStops,
    is_pause_immediate: false,
    trigger_pause_price_down: bot.pair.quote === 'BTC' ? inverse(1.3) : at(0.8),
    trigger_pause_price_up: bot.pair.quote === 'BTC' ? inverse(0.8) : at(1.3),
  });
  // Passes the limit price, too.
  reachStop();
  expect(bot.bot.record()).toMatchObject({ tpsl_close_pending: true, reason_by: 'loss_stop' });
  const count = bot.history.trades.length;
  // Moves on in the losing direction, to about 0.885 or 1.126 times the price at the stop, so that
  // the closing order can't be filled yet.
  for (let i = 0; i < 4; i += 1) step(isFalling ? 0.97 : 1.03);
  // While the closing order waits, requests that would change or restart the grid have to fail.
  for (const [action, body] of [
    ['adjust_params', { quote_investment: investment }],
    ['resume', {}],
    ['pause', pauseWithoutStops],
    ['leverage', { leverage: '3' }],
  ] as const)
    expect(() => act(action, body)).toThrow(/INVALID_STATUS|not/);
  // Added margin is no reason to trade again.
  act('transfer', { type: 'margin', direction: 'in', amount: '0.01' });
  // A factor of 1 keeps the price, so only the added margin could cause a trade here.
  step(1);
  // The order that closes the position.
  expect(bot.bot.orders?.()).toHaveLength(1);
  expect(openedSince(count)).toEqual([]);
  expect(bot.status).toBe('open');
  // Returns past the limit price, which fills the closing order: 0.885 * 1.2 is about 1.06, and
  // 1.126 * 0.83 about 0.93.
  step(isFalling ? 1.2 : 0.83);
  expect(bot).toMatchObject({ ...endedByStop, finalRecord: { tpsl_close_pending: false } });
  expect(openedSince(count)).toEqual([]);
  checkBooks(exchange);
});

test('a grid whose reached stop waits for its limit price trades again once the stop is removed', () => {
  const { exchange, bot, act, setStop, step, reachStop } = openStopCase('long grid');
  setStop({ isLimited: true });
  reachStop();
  expect(bot.bot.orders?.()).toMatchObject([{ side: 'sell' }]);
  act('trigger_price', { list: [{ type: 'stop-loss', value: '' }] });
  // More than the single closing order means that the grid has its own orders again.
  expect(bot.bot.orders?.()?.length).toBeGreaterThan(1);
  const record = bot.bot.record();
  // For a record that isn't an object the expression is `false`, which fails the comparison, too.
  expect(isJsonObject(record) && [record.tpsl_close_pending, record.reason_by]).toEqual([false, undefined]);
  const count = bot.history.trades.length;
  step(1.03);
  expect(bot.history.trades.length).toBeGreaterThan(count);
  checkBooks(exchange);
});

test('a take-profit that waits for its limit price leaves the stop-loss active, also one that is set then', () => {
  const { exchange, bot, act, setStop, step, reachStop, openedSince } = openStopCase('long grid');
  // Is reached at 1.03, but sells only from 1.06. The step to 1.04 lies between them and starts
  // the wait.
  const profitStop = {
    type: 'stop-profit',
    stop_type: 'price_limit',
    value: at(1.03),
    limit_price: at(1.06),
  };
  act('trigger_price', { list: [profitStop] });
  step(1.04);
  // Back in front of the take-profit, so that the grid could trade.
  step(0.97);
  const count = bot.history.trades.length;
  // The stop-loss is set only now, while the take-profit already waits. It must not replace the
  // reason in the record.
  setStop();
  expect(bot.bot.record()).toMatchObject({ tpsl_close_pending: true, reason_by: 'profit_stop' });
  step(0.98);
  expect(bot.status).toBe('open');
  reachStop();
  expect(bot).toMatchObject(endedByStop);
  expect(openedSince(count)).toEqual([]);
  checkBooks(exchange);
});
