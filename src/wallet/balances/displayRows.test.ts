import { expect, test } from 'vitest';
import { combineAccountBalances, leverageConvert } from './displayRows';

/** A day ago, the price was 100: `change_24h_in_usd` is a fraction here, despite its name. */
const price = { price_in_usd: '110', change_24h_in_usd: '0.1', full_name: 'Coin' };

// In the results, `price_in_usd` is the value of the whole amount, and `change_24h_in_usd` the change of that value in dollars.
test.each([
  [
    'held, with a higher price',
    { assets: '2' },
    { totalAmount: '2', price_in_usd: '220', change_24h_in_usd: '20' },
  ],
  [
    'with an unrealized loss',
    { assets: '3', unrealized_pnl: '-1' },
    { totalAmount: '2', price_in_usd: '220' },
  ],
  ['owed', { assets: '1', debts: '-2' }, { totalAmount: '-1', price_in_usd: '-110' }],
  [
    'a negligible amount',
    { assets: '0.000000001' },
    { totalAmount: '0', price_in_usd: '0', change_24h_in_usd: '0' },
  ],
])('calculates the value of a coin: %s', (_, row, expected) => {
  const [displayed] = combineAccountBalances({ A: price }, [{ coin: 'A', ...row }]);
  expect(displayed).toMatchObject(expected);
});

// With a change of -1 (-100%), the price a day ago can't be calculated.
test('returns no value without a price, and no change of the value after a fall of 100%', () => {
  const [unknown, fallen] = combineAccountBalances({ B: { ...price, change_24h_in_usd: '-1' } }, [
    { coin: 'A', assets: '1' },
    { coin: 'B', assets: '1' },
  ]);
  expect(unknown?.price_in_usd).toBeUndefined();
  expect(fallen).toMatchObject({ price_in_usd: '110', change_24h_in_usd: undefined });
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
])('displays %s as %s', (coin, displayed) => expect(leverageConvert(coin)).toBe(displayed));
