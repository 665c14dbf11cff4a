import { expect, test } from 'vitest';
import type { PriceRecord } from './balanceRecords';
import { combineAccountBalances, leverageConvert } from './displayRows';

/** The price is 110 dollars. It has risen by 10% within a day, from 100. */
const price = { price_in_usd: '110', change_24h_in_usd: '0.1', full_name: 'Coin' };

/** Display row of a coin, with clear names for its fields. */
const displayRowOf = (row: object, coinPrice?: PriceRecord) => {
  const [displayRow] = combineAccountBalances(coinPrice && { A: coinPrice }, [{ coin: 'A', ...row }]);
  return {
    amount: displayRow?.totalAmount,
    value: displayRow?.price_in_usd,
    valueChange: displayRow?.change_24h_in_usd,
  };
};

test.each([
  ['held, with a higher price', { assets: '2' }, { amount: '2', value: '220', valueChange: '20' }],
  ['with an unrealized loss', { assets: '3', unrealized_pnl: '-1' }, { amount: '2', value: '220' }],
  ['owed', { assets: '1', debts: '-2' }, { amount: '-1', value: '-110' }],
  ['a negligible amount', { assets: '0.000000001' }, { amount: '0', value: '0', valueChange: '0' }],
])('calculates the value of a coin: %s', (_, row, expected) => {
  expect(displayRowOf(row, price)).toMatchObject(expected);
});

test('returns no value without a price', () => {
  expect(displayRowOf({ assets: '1' }).value).toBeUndefined();
});

test('returns no change of the value after a fall of 100%, as the earlier price is unknown', () => {
  const fallen = displayRowOf({ assets: '1' }, { ...price, change_24h_in_usd: '-1' });
  expect(fallen).toMatchObject({ value: '110', valueChange: undefined });
});

test('recalculates only rows with a changed balance or price', () => {
  const rows = [
    { coin: 'A', assets: '1' },
    { coin: 'B', assets: '1' },
  ];
  const first = combineAccountBalances({ A: price, B: price }, rows);
  const second = combineAccountBalances({ A: { ...price }, B: price }, rows);
  expect(second[0]).not.toBe(first[0]);
  expect(second[1]).toBe(first[1]);
});

// Leveraged tokens: long ones end with L in balances and with P in pairs, short ones with S and M.
test.each([
  ['BTC3L', 'BTC3P'],
  ['ETH5S', 'ETH5M'],
  ['1000SATS', '1000SATS'],
  ['BTC', 'BTC'],
])('displays %s as %s', (coin, name) => expect(leverageConvert(coin)).toBe(name));
