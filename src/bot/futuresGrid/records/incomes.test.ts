import { expect, test } from 'vitest';
import { toIncome } from './incomes';

const time = Date.UTC(2026, 5, 1);
test.each([
  // Loans send `interest`, which is a cost despite its sign. Funding is negative if the user has paid.
  ['gridLoan', { interest: '0.5', coin: 'USDT', timestamp: time }, '0.5'],
  // Futures grids send the time in seconds.
  ['future_grid_v4', { amount: '-0.5', coin: 'USDT', timestamp: time / 1000 }, '-0.5'],
  ['futures_smart_trade', { amount: '-0.5', coin: 'USDT', timestamp: time }, '-0.5'],
])('reads the amount and time of an income record of %s: %j', (type, record, amount) => {
  expect(toIncome(record)).toEqual({ amount, coin: 'USDT', time });
});
