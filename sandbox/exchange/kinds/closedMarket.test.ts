import { expect, test } from 'vitest';
import { hour } from '../../core/spans';
import { openExchange, user } from './forTests';

test('a futures grid on a stock waits until the stock market opens', () => {
  const { exchange, jump } = openExchange();
  const grid = exchange.holdings.create(user, 'future_grid_v4', {
    base: 'AAPLX.PERP',
    quote: 'USDT',
    trend: 'long',
    bottom: '100',
    top: '500',
    row: 10,
    grid_type: 'arithmetic',
    leverage: '2',
    quote_investment: '500',
  });
  // It is Monday, 0:00 UTC. Stocks are traded from 9:30 in the time zone UTC-5, which is 14:30 UTC.
  expect(grid.history.trades).toEqual([]);
  jump(14 * hour);
  expect(grid.history.trades).toEqual([]);
  jump(hour);
  expect(grid.history.trades).toMatchObject([{ side: 'buy', tag: 'open_position' }]);
});
