import { expect, test } from 'vitest';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { readSortings } from '@/market/screens/tab/storedSortings';
import type { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import type { Ticker } from '@/market/ticker/Ticker';
import { StorageUtils } from '@/network/store/StorageUtils';
import { getNextSortMethod } from './getNextSortMethod';
import { getSymbolsCompareFn } from './getSymbolsCompareFn';
import { sortByVolume, userOrder } from './listSorting';

/** A tapped column, and the expected order after the tap. */
type Tap = [currentKey: SymbolSortKey, method: SortMethod];

test.each<[page: string, taps: Tap[]]>([
  // In the favourites (PICKS), a third tap restores the user's own order, which other lists don't have.
  [
    'PICKS',
    [
      ['price', 'desc'],
      ['price', 'asc'],
      ['price', 'unknown'],
      ['price', 'desc'],
      ['pair', 'desc'],
    ],
  ],
  // In other lists, the first tap sorts names from A to Z.
  [
    'USDT',
    [
      ['price', 'desc'],
      ['price', 'asc'],
      ['price', 'desc'],
      ['pair', 'asc'],
      ['pair', 'desc'],
    ],
  ],
])('taps on columns change the sorting of %s', (page, taps) => {
  let [lastKey, lastMethod]: Tap = ['vol', 'unknown'];
  for (const [currentKey, method] of taps) {
    lastMethod = getNextSortMethod({ page, lastKey, currentKey, lastMethod });
    lastKey = currentKey;
    expect(lastMethod).toBe(method);
  }
});

const pair = (symbol: string, online_at?: number): ExchangeSymbol => {
  const [base = '', quote = ''] = symbol.split('/');
  const options = base === 'USDT.PERP' ? { futuresMode: 'coin_margin' as const } : undefined;
  const [baseDisplay, quoteDisplay] = [base.replace('.PERP', ''), quote];
  return {
    symbol,
    base,
    quote,
    baseDisplay,
    quoteDisplay,
    precision: 2,
    amount: 2,
    originData: {},
    options,
    online_at,
  };
};
/** `latest` is the price in the quote coin, `fiat` the same in dollars, and `changePercent` a fraction. */
const ticker = (latest: number, fiat: number, quoteVol: number, changePercent: number): Ticker => ({
  symbol: '',
  base: '',
  quote: '',
  latest,
  fiat,
  quoteVol,
  changePercent,
  ntChangePercent: changePercent,
  high: 0,
  low: 0,
  baseVol: 0,
});

const symbols = [pair('GONE/USDT'), pair('SOL/BTC', 3), pair('BTC/USDT', 1), pair('USDT.PERP/ADA', 2)];
const tickerMap = new Map([
  ['SOL/BTC', ticker(0.002, 200, 5, -0.1)],
  ['BTC/USDT', ticker(100_000, 100_000, 400_000, 0.2)],
  ['USDT.PERP/ADA', ticker(0.5, 1, 900_000, 0.1)],
]);
/** Funding rates. */
const futuresIndexMap = new Map([
  ['USDT.PERP/ADA', -0.01],
  ['BTC/USDT', 0.02],
]);
const marketCaps = new Map([
  ['GONE/USDT', undefined],
  ['SOL/BTC', 7],
  ['BTC/USDT', 9],
]);

test.each<[SymbolSortKey, SortMethod, string]>([
  // The coin-margined pair is displayed as ADA/USDT.
  ['pair', 'asc', 'USDT.PERP/ADA BTC/USDT GONE/USDT SOL/BTC'],
  // Prices are compared as numbers in their quote coins: 0.002 BTC is less than 0.5.
  ['price', 'asc', 'SOL/BTC USDT.PERP/ADA BTC/USDT GONE/USDT'],
  ['price', 'desc', 'BTC/USDT USDT.PERP/ADA SOL/BTC GONE/USDT'],
  ['changed', 'desc', 'BTC/USDT USDT.PERP/ADA SOL/BTC GONE/USDT'],
  // Compared in dollars: 5 BTC are worth more than 400,000 USDT.
  ['vol', 'desc', 'USDT.PERP/ADA SOL/BTC BTC/USDT GONE/USDT'],
  ['onlineAt', 'desc', 'SOL/BTC USDT.PERP/ADA BTC/USDT GONE/USDT'],
  ['fundingFee', 'asc', 'USDT.PERP/ADA BTC/USDT GONE/USDT SOL/BTC'],
  ['marketCap', 'asc', 'SOL/BTC BTC/USDT GONE/USDT USDT.PERP/ADA'],
])('sorts by %s %s, with unknown values at the end', (sortKey, sortMethod, order) => {
  const sortOptions = { sortKey, sortMethod, tickerMap, futuresIndexMap, marketCaps };
  const sorted = symbols.toSorted(getSymbolsCompareFn(sortOptions));
  expect(sorted.map(({ symbol }) => symbol).join(' ')).toBe(order);
});

test('sorts coins that were listed at the same time by their change, highest first', () => {
  const listedTogether = symbols.map((symbol) => ({ ...symbol, online_at: 5 }));
  const sorted = listedTogether.toSorted(
    getSymbolsCompareFn({ sortKey: 'onlineAt', sortMethod: 'asc', tickerMap }),
  );
  expect(sorted.map(({ symbol }) => symbol).join(' ')).toBe('BTC/USDT USDT.PERP/ADA SOL/BTC GONE/USDT');
});

test('the single sorting of earlier versions applies to all markets, but not to the favourites', () => {
  StorageUtils.setObject('MARKET_LIST_SORT_OBJECT', { key: 'changed', method: 'asc' });
  expect(readSortings({ PICKS: userOrder, spot_main: sortByVolume })).toEqual({
    PICKS: userOrder,
    spot_main: { ...sortByVolume, key: 'changed', method: 'asc' },
  });
});
