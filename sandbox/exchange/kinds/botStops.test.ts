/*
 * Checks that a stop-loss ends bots of several kinds, whether they are running, paused, resumed or
 * still waiting for their start price. Most tests take a case by name from `stopCases`, let
 * `openStopCase` build the bot, and then move the price beyond the stop. They compare the bot with
 * `endedByStop`, look for trades that opened something afterwards, and finish with `checkBooks`.
 */
import { expect, test } from 'vitest';
import { openWithLoan } from '../futures/loan';
import { money } from '../money';
import { checkBooks, openExchange, user } from './forTests';
import { at, endedByStop, hedge, openStopCase, pauseWithoutStops, stopCases } from './stopsForTests';

const names = Object.keys(stopCases);

test.each(names)('the stop-loss of a %s closes it, and nothing is opened afterwards', (name) => {
  const { exchange, bot, setStop, reachStop } = openStopCase(name);
  setStop();
  reachStop();
  expect(bot).toMatchObject(endedByStop);
  // Also checks that nothing is left in the ledger accounts of ended bots.
  checkBooks(exchange);
});

const pausable = names.filter((name) => stopCases[name]!.canPause);

test.each(pausable)('a paused %s obeys a stop-loss that is set during the pause', (name) => {
  const { exchange, bot, act, setStop, reachStop, openedSince } = openStopCase(name);
  act('pause', pauseWithoutStops);
  setStop();
  // Counted before the price moves, so that `openedSince` judges just the trades that follow;
  // those of the bot's start don't matter.
  const count = bot.history.trades.length;
  reachStop();
  expect(bot).toMatchObject(endedByStop);
  expect(openedSince(count)).toEqual([]);
  checkBooks(exchange);
});

// Spot grids keep their stops during a pause.
test.each(pausable.filter((name) => stopCases[name]!.type === 'future_grid_v4'))(
  'a %s that was paused without its stop-loss ends when it is resumed beyond it, and opens nothing',
  (name) => {
    const { exchange, bot, act, setStop, step, reachStop, openedSince } = openStopCase(name);
    setStop();
    act('pause', pauseWithoutStops);
    reachStop();
    // Proves that the pause has suspended the stop. Otherwise the bot could have ended before
    // `resume`, and the test would pass without testing it.
    expect(bot.status).toBe('open');
    // Taken before `resume`, so that a position opened by resuming itself would be noticed too.
    const count = bot.history.trades.length;
    act('resume');
    step(1);
    expect(bot).toMatchObject(endedByStop);
    expect(openedSince(count)).toEqual([]);
    checkBooks(exchange);
  },
);

test.each(['long grid', 'futures martingale', 'spot grid', 'loan grid'])(
  'a %s whose start price is beyond its stop-loss ends without a trade',
  (name) => {
    const { exchange, bot, step } = openStopCase(name, {
      condition: at(0.93),
      condition_direction: '-1',
      loss_stop: at(0.95),
      loss_stop_type: 'price',
    });
    expect(bot.status).toBe('open');
    // A single step to 0.92 passes both the start price at 0.93 and the stop at 0.95.
    step(0.92);
    expect(bot).toMatchObject(endedByStop);
    expect(bot.history.trades).toEqual([]);
    checkBooks(exchange);
  },
);

test('a hedge that a bonus pays for names the stop that has ended its grids', () => {
  const { exchange, jump } = openExchange();
  const bot = openWithLoan(
    exchange,
    user,
    { coin: 'USDT', amount: money(6000), isProfitForExchange: true },
    () => exchange.holdings.create(user, 'future_hedge_grid', { ...hedge, loss_stop: at(0.95) }),
  );
  // 0.94 is just beyond the stop at 0.95.
  exchange.market.stepCoin('BTC', 0.94, exchange.events.now());
  jump(3000);
  expect(bot).toMatchObject({ ...endedByStop, finalRecord: { long: { reason_by: 'loss_stop' } } });
  checkBooks(exchange);
});
