import { expect, test } from 'vitest';
import { processCheckGridBalanceResult } from './balance';
import { gridForTests } from './gridForTests';

const { symbol } = gridForTests;
const check = { isAccepted: true, errMsg: '', needBase: 4, needQuote: 400 };

test.each([
  // Without a price, only the amounts are compared. Missing coins must be bought; for missing dollars, coins must be sold.
  [{ base: 3, quote: 0 }, 'grid_balance_buy_tip'],
  [{ base: 4, quote: 399 }, 'grid_balance_sell_tip'],
  [{ base: 4, quote: 400 }, undefined],
  // At this price, the balance is worth 800 dollars, as much as the grid needs.
  [{ base: 3, quote: 500, price: 100 }, 'grid_balance_buy_tip'],
])('with a balance of %j, a grid that needs 4 coins and 400 dollars shows %s', (balance, tip) =>
  expect(processCheckGridBalanceResult(check, symbol, balance).tip).toBe(tip),
);

const sufficient = { base: 4, quote: 400 };
test.each([
  ['the total value of both coins is too low', check, { base: 3, quote: 499, price: 100 }],
  ['the server rejects the grid', { ...check, isAccepted: false }, sufficient],
  ['the required amounts are unknown', { ...check, needBase: undefined, needQuote: undefined }, sufficient],
])('shows an error instead of a tip if %s', (_when, result, balance) =>
  expect(processCheckGridBalanceResult(result, symbol, balance)).toEqual({ error: expect.any(String) }),
);
