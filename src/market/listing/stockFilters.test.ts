/*
 * Checks which trading-hour filters a list of stock tokens offers, and what selecting one leaves
 * of the list.
 */
import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { filterStocks, stockFiltersOf } from './stockFilters';

const pair = (base: string) => pairForTests(`${base}/USDT`);
const tokens = new Map([
  ['AAPLX', { trade_info: { trade_mode: 'SEVEN_DAYS_A_WEEK' } }],
  ['NVDAX', { trade_info: { trade_mode: 'FIVE_DAYS_A_WEEK' } }],
]);
const [apple, nvidia] = [pair('AAPLX'), pair('NVDAX')];

test('filters tokens by trading hours, and ignores a filter that the list does not offer', () => {
  // The order is that of the filters, not of the pairs: seven days comes before five days.
  expect(stockFiltersOf([apple, nvidia], tokens)).toEqual(['us_stock_seven_days', 'us_stock_five_days']);
  expect(filterStocks([apple, nvidia], 'us_stock_five_days', tokens)).toEqual([nvidia]);
  // The id for all tokens is not among the offered filters, so it leaves the list as it is.
  expect(filterStocks([apple, nvidia], 'us_stock_popup_all', tokens)).toEqual([apple, nvidia]);
  // All tokens in this list have the same hours, so it offers no filter.
  expect(filterStocks([apple], 'us_stock_five_days', tokens)).toEqual([apple]);
});
