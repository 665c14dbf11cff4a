/*
 * Tests small rules for reading and ordering market data: the order of quotes, pairs for pricing a
 * coin, display names, announced removals and the validation of records. The cases are independent
 * and need no server.
 */
import { expect, test } from 'vitest';
import { isPendingOff } from '@/market/pair/isPendingOff';
import { parseSpotSymbolInfo } from '@/market/pair/parseSpotSymbolInfo';
import { sortQuotes } from '@/market/pair/sortQuotes';
import { getCommonSymbols } from '@/market/spare/symbols';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { readMarketRecords } from './MarketRecord';

test.each([
  // BTC, ETH and USDT come first, then the others by name, and VAVERU last, as it is the demo currency.
  ['USDC USDT VAVERU BTC EUR', 'BTC USDT EUR USDC VAVERU'],
  ['VAVERU ZAR', 'ZAR VAVERU'],
  ['USDT ETH', 'ETH USDT'],
  ['eur USDT EUR', 'USDT EUR eur'],
])('sorts the quotes %s as %s', (unsorted, sorted) => {
  const quotes = unsorted.split(' ');
  expect(sortQuotes(quotes).join(' ')).toBe(sorted);
  // The sorted list must be a new one: sorting in place would change the caller's array.
  expect(quotes.join(' ')).toBe(unsorted);
});

test('lists the pairs by which a coin can be priced, also those with the coin as their quote', () => {
  expect(getCommonSymbols('SOL')).toEqual(['SOL/USDT', 'SOL/BTC', 'SOL/ETH', 'BTC/SOL', 'BTC.PERP/SOL']);
});

// With a quote but no display name, `quoteDisplay` stays empty, while the base falls back to its
// own name.
test.each([
  [{ base: 'BTC', quote: 'USDT', display_name: 'XBT/USDT' }, 'XBT', 'USDT', false, 'spot'],
  [{ base: 'BTC3M', quote: 'USDT', display_name: 'BTC3M/USDT' }, 'BTC3M', 'USDT', true, 'leveraged_coin'],
  // Incomplete records: one has no display name. The other has no quote, so its display name is ignored.
  [{ base: 'BTC', quote: 'USDT' }, 'BTC', '', false, 'spot'],
  [{ base: 'BTC3M', display_name: 'a/b' }, 'BTC3M', '', false, 'unknown'],
])('reads %o as %s/%s', (record, baseDisplay, quoteDisplay, isLeverage, type) => {
  expect(parseSpotSymbolInfo(record)).toEqual({ baseDisplay, quoteDisplay, isLeverage, type });
});

// A time in the past no longer counts. The margin of a minute keeps the last time in the future
// while the test runs.
test('a pair is pending removal from its announcement until the announced time', () => {
  expect([{}, { off_at: now() - 1 }, { off_at: now() + minute }].map(isPendingOff)).toEqual([
    false,
    false,
    true,
  ]);
});

test('skips records without a name, ignores invalid decimals, and throws if the response is not a list', () => {
  const validRecord = {
    symbol: 'A/B',
    base: 'A',
    quote: 'B',
    price_precision: 2,
    amount_precision: 3,
    cost_precision: 4,
  };
  // An invalid precision costs a record only this field, not its place in the list.
  const variants = ['2', 2.5, undefined].map((price_precision) => ({ ...validRecord, price_precision }));
  // Six entries go in and four come out: `null` and the record with an empty base are dropped.
  const read = readMarketRecords([null, { ...validRecord, base: '' }, validRecord, ...variants]);
  expect(read[0]).toMatchObject(validRecord);
  // The first 2 is from the valid record, the second from the string '2'. The fraction 2.5 and the
  // missing value both give `undefined`.
  expect(read.map(({ price_precision }) => price_precision)).toEqual([2, 2, undefined, undefined]);
  // `isUnknown` marks errors that leave the outcome of a request open.
  expect(() => readMarketRecords({ list: [] })).toThrow(expect.objectContaining({ isUnknown: true }));
});
