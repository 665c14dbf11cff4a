import { expect, test } from 'vitest';
import { readHeldBalances } from './queryHeldBalances';

test('every balance that is not zero keeps the account open, however small', () => {
  const balances = { all: '5', spot: '0.0000001', future: '-3.5', fund: 0, tradeAccount: '0.00', other: '9' };
  expect(readHeldBalances({ balances })).toEqual([
    { kind: 'spot', value: '0.01' },
    { kind: 'future', value: '-3.50' },
  ]);
});

test.each([[undefined], [{}], [{ balances: { spot: 'NaN' } }], [{ balances: { fund: 'much' } }]])(
  'an account whose balances cannot be read (%j) does not count as empty',
  (reply) => {
    expect(() => readHeldBalances(reply)).toThrow(/missing|cannot be read|Invalid/);
  },
);
