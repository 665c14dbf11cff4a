/*
 * Checks how the readers bring server records to one form: shares become fractions, a limit of 0
 * disappears, and a profit record gets the rate that fits its type. Each test passes raw records
 * straight to a reader, so no server is involved.
 */
import { expect, test } from 'vitest';
import { readRecord } from './records/earnRecord';
import { readComposition, readProduct, readRebalancing } from './terms';

test('converts funding fees from percent, and also all shares of a record if one of them is above 1', () => {
  // Expected yearly rates stay in percent.
  expect(
    readProduct({
      product_funding_rate: { expected_apr: '10.95', latest_rate: '0.01' },
      // Above 1, so this and the other share are percentages.
      aum_rate: '95',
      external_management_fee_rate: '0.5',
    }),
  ).toMatchObject({
    product_funding_rate: { expected_apr: '10.95', latest_rate: '0.0001' },
    aum_rate: '0.95',
    external_management_fee_rate: '0.005',
  });
  // Neither value is above 1, so both stay as they are.
  const fractions = { aum_rate: '0.95', external_management_fee_rate: '0.1' };
  expect(readProduct(fractions)).toMatchObject(fractions);

  // The weights are compared across all parts of the portfolio, not within each part.
  const percentParts = [{ weight: '60' }, { weight: '40' }];
  expect(readProduct({ composite_products: percentParts }).composite_products).toMatchObject([
    { weight: '0.6' },
    { weight: '0.4' },
  ]);
  // Alone, 0.5 would pass for a fraction. The 99.5 beside it shows that the list is in percent, so
  // it becomes 0.005. Funding rates don't depend on this check: they are divided by 100 even when
  // small.
  const parts = [
    { coin: 'BTC', weight: 99.5, latest_funding_rate: '0.01' },
    { coin: 'ETH', weight: 0.5 },
  ];
  expect(readComposition({ records: parts })).toEqual([
    { coin: 'BTC', weight: '0.995', latest_funding_rate: '0.0001' },
    { coin: 'ETH', weight: '0.005' },
  ]);
  // A share of 1 is 100%, so these are fractions already.
  expect(
    readRebalancing({ timestamp: 1, records: [{ weight_before: '0.4', weight_after: '1' }] }).records,
  ).toMatchObject([{ weight_before: '0.4', weight_after: '1' }]);
});

test('a maximum of 0 means no limit', () => {
  // The key itself must be absent, as `toHaveProperty` also finds a key whose value is undefined.
  expect(readProduct({ max_amount: 0 })).not.toHaveProperty('max_amount');
  expect(readProduct({ max_amount: '50' })).toMatchObject({ max_amount: '50' });
});

test('the next profit has the expected rate, a paid one its actual rate', () => {
  const rates = { apr: '0.05', expected_apr: '0.08' };
  const rateOf = (record: object) => readRecord(record).apr;
  expect(rateOf({ op_type: 'next_profit', ...rates })).toBe('0.08');
  // Without an expected rate, `apr` is used instead.
  expect(rateOf({ op_type: 'next_profit', apr: '0.05' })).toBe('0.05');
  expect(rateOf({ op_type: 'issue_profit', ...rates })).toBe('0.05');
  // There is no such fallback for a paid profit: an expected rate must not appear as the actual
  // one.
  expect(readRecord({ op_type: 'issue_profit', expected_apr: '0.08' })).not.toHaveProperty('apr');
});
