import { expect, test } from 'vitest';
import { toIncome } from './incomes';

const time = Date.UTC(2026, 5, 1);
test.each([
  ['gridLoan', { interest: '0.5', coin: 'USDT', timestamp: time }, '0.5'],
  ['future_grid_v4', { amount: '-0.5', coin: 'USDT', timestamp: time / 1000 }, '-0.5'],
  ['futures_smart_trade', { amount: '-0.5', coin: 'USDT', timestamp: time }, '-0.5'],
])('what a %s has paid, and when: %j', (type, record, amount) => {
  expect(toIncome(record)).toEqual({ amount, coin: 'USDT', time });
});
