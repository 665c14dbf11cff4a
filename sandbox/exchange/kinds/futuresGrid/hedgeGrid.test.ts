import { expect, test } from 'vitest';
import { day } from '../../../core/spans';
import { jsonObjectsIn } from '../../../market/wire';
import { investedIn } from '../../bots/bot';
import { readBot } from '../../bots/botLists';
import { copyOf } from '../../bots/copies';
import { formatMoney, type Money, money } from '../../money';
import { checkBooks, openExchange, user } from '../forTests';

const grid = {
  base: 'BTC.PERP',
  quote: 'USDT',
  bottom: '60000',
  top: '80000',
  row: 20,
  grid_type: 'arithmetic',
  leverage: '2',
  quote_investment: '500',
};

// BTC costs about 69,000 USDT. A hedge can lose in both directions.
test.each(['64000', '72000'])('accepts a stop-loss on either side of the price: %s', (loss_stop) => {
  const { exchange } = openExchange();
  const { base, quote } = grid;
  const long = { ...grid, trend: 'long' };
  const hedge = exchange.holdings.create(user, 'future_hedge_grid', { base, quote, long, loss_stop });
  expect(hedge.status).toBe('open');
});

test('adds the missing grid to a running hedge only once, and returns the money of both', () => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger } = exchange;
  const { base, quote } = grid;
  const hedge = holdings.create(user, 'future_hedge_grid', { base, quote, long: { ...grid, trend: 'long' } });
  const append = () => holdings.act(user, hedge.id, 'append', { short: { ...grid, trend: 'short' } });
  const freeUsdt = () => Number(formatMoney(ledger.balance(`${user}/spot`, 'USDT')));
  const balanceBefore = freeUsdt();
  append();
  expect(balanceBefore - freeUsdt()).toBe(500);
  expect(append).toThrow('the hedge has this grid already');
  expect(balanceBefore - freeUsdt()).toBe(500);
  checkBooks(exchange);
  // Prices move, so that both grids make a profit or loss.
  jump(day);
  const lastPoint = () => jsonObjectsIn(readBot(exchange, hedge, 'history_chart', {})).at(-1);
  const profitBefore = Number(lastPoint()?.total_profit);
  // Ends only the long grid.
  holdings.act(user, hedge.id, 'cancel', { long: {} });
  // The chart still includes both investments of 500, although one grid has ended.
  expect(lastPoint()?.investment).toBe('1000');
  // Ending a grid changes the total profit only by its fee.
  expect(Math.abs(Number(lastPoint()?.total_profit) - profitBefore)).toBeLessThan(1);
  checkBooks(exchange);
  // Ends the whole hedge. `checkBooks` also expects that an ended bot holds no coins.
  holdings.act(user, hedge.id, 'cancel', {});
  checkBooks(exchange);
});

test('an ended grid that never started rejects a new start price', () => {
  const { exchange } = openExchange();
  const { base, quote } = grid;
  // `condition` is the start price of a grid. BTC doesn't reach it here.
  const request = {
    base,
    quote,
    long: { ...grid, trend: 'long' },
    short: { ...grid, trend: 'short', condition: '75000' },
  };
  const { id } = exchange.holdings.create(user, 'future_hedge_grid', request);
  const changeStart = () =>
    exchange.holdings.act(user, id, 'trigger_price', { type: 'condition', trend: 'short', value: '74000' });
  changeStart();
  exchange.holdings.act(user, id, 'cancel', { short: {} });
  // Ended grids are rejected with the same text as those that have started.
  expect(changeStart).toThrow('the bot has begun');
  checkBooks(exchange);
});

test.each([
  ['visible', false],
  ['hidden', true],
])('a copy of a hedge with %s settings distributes its investment like the leader', (_, parameter_hidden) => {
  const { exchange } = openExchange();
  const { holdings } = exchange;
  const { base, quote } = grid;
  const leader = holdings.create(user, 'future_hedge_grid', {
    base,
    quote,
    extra_margin: '100',
    long: { ...grid, quote_investment: '600', condition: '65000' },
    short: { ...grid, quote_investment: '300' },
  });
  leader.share = { id: 'shared', settings: { share_ratio: '0.1', parameter_hidden } };
  const request = copyOf(leader, '500');
  expect('long' in request).toBe(!parameter_hidden);
  // The minimum is that of the whole copy, not of one grid.
  const { minInvestment } = holdings.terms('future_hedge_grid', request);
  const copyWith = (amount: Money) =>
    holdings.terms('future_hedge_grid', copyOf(leader, formatMoney(amount)));
  expect(() => copyWith(minInvestment - money('1'))).toThrow(formatMoney(minInvestment).slice(0, 6));
  copyWith(minInvestment + money('1'));
  const copy = holdings.create(user, 'future_hedge_grid', request);
  expect(formatMoney(investedIn(copy))).toBe('500');
  // The copy starts at once, although the leader has a start price.
  expect(copy.bot.record()).toMatchObject({
    extra_margin: '50',
    long: { quote_investment: '300', top: grid.top },
    short: { quote_investment: '150' },
  });
  expect(copy.request.long).not.toHaveProperty('condition');
  checkBooks(exchange);
});
