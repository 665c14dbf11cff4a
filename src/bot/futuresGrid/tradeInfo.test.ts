/*
 * Checks that form settings are formatted for a trade info request, and that invalid ones throw
 * before anything is sent.
 */
import { beforeEach, expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { checkTradeInfoRequestFunc } from './tradeInfo';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

const grid = {
  base: 'BTC.PERP',
  quote: 'USDT',
  top: 2,
  bottom: 1,
  row: 5,
  grid_type: 'arithmetic',
  open_price: 1e-7,
  trend: 'long',
  leverage: 3,
};

test('requests a preview without exponents and with an investment of 0 if there is none', () =>
  expect(checkTradeInfoRequestFunc(grid)).toMatchObject({ open_price: '0.0000001', quote_investment: '0' }));

// Rows of 1 and 501 lie just outside 2 to 500, a `bottom` of 2 equals `top`, and an `open_price`
// of 0 counts as missing.
test.each([{ row: 1 }, { row: 501 }, { bottom: 2 }, { open_price: 0 }])(
  'requests no preview for an invalid grid: %o',
  (invalid) =>
    expect(() => checkTradeInfoRequestFunc({ ...grid, ...invalid })).toThrow(
      expect.objectContaining({ message: 'params not valid' }),
    ),
);
