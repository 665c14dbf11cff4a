/*
 * Checks the conversion of a profit to the user's currency, and the inputs that give no value.
 */
import { expect, test } from 'vitest';
import { calcFiatProfit } from './fiatProfit';

/**
 * The quote coin is worth `fiat` ÷ `latest` dollars: 1 here, and 3000 ÷ 0.1 = 30,000 for BTC, so 2
 * × 30,000 × 7 = 420,000.
 */
const ticker = { fiat: 30_000, latest: 30_000 };
const symbolInfo = { quote: 'USDT' };

// Two coins of profit at a rate of 7.
test.each([
  [{ profit: 2, symbolInfo, ticker }, 14],
  [{ profit: 2, symbolInfo: { quote: 'BTC' }, ticker: { fiat: 3000, latest: 0.1 } }, 420_000],
  [{ profit: 0, symbolInfo, ticker }, undefined],
  [{ profit: 2, symbolInfo: { quote: 'TUSDT' }, ticker: undefined }, undefined],
  [{ profit: 2, symbolInfo, ticker: { fiat: 30_000, latest: 0 } }, undefined],
])('the value of %o in the currency of the user is %s', (profit, value) => {
  expect(calcFiatProfit({ exchangeRate: 7, ...profit })).toBe(value);
});
