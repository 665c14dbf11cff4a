/*
 * Runs `spotLists` on a few pairs and a small server menu, once for each quote coin. The expected
 * arrays fix the order of the lists as well as their pairs.
 */
import { expect, test } from 'vitest';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { spotLists } from './spotLists';

const pair = (symbol: string, ...tags: string[]) => pairForTests(symbol, { tags });

const symbols = [
  pair('BTC/USDT', 'top'),
  pair('AAPLX/USDT', 'us_token_spot'),
  pairForTests('BTC3M/USDT', { tags: ['leveraged_tokens'], isLeverage: true }),
  pair('YOUNG/USDT', 'innovative'),
  pair('ETH/BTC', 'top'),
];
const spotSymbolData = { ...EmptyExchangeSymbolData.spotSymbolData, symbols, quotes: ['BTC', 'USDT'] };
// The innovation zone is also one of the app's own lists.
const menus = {
  spot_main: [
    { id: 'SpotMainStockToken', tags: ['us_token_spot'] },
    { id: 'SpotInnovationZone', tags: ['innovative'] },
  ],
};

/**
 * Turns each list into one string, so that a single `toEqual` checks ids, order and pairs. An
 * empty list keeps the space after its colon.
 */
const listsOf = (quote: string) =>
  spotLists(menus, { ...EmptyExchangeSymbolData, spotSymbolData }, quote).map(
    (entry) => `${entry.id}: ${entry.symbols.map(({ base }) => base).join(' ')}`,
  );

test('contains each list once, and only if it has pairs with the selected quote coin, except new listings', () => {
  // Leveraged tokens are only in their own list.
  expect(listsOf('USDT')).toEqual([
    'tagAll: BTC AAPLX YOUNG',
    'top: BTC',
    'new_listing: ',
    'SpotMainStockToken: AAPLX',
    'SpotInnovationZone: YOUNG',
    'menu.spot.leveraged_token: BTC3M',
  ]);
  // Only ETH/BTC has this quote coin, so the stock, innovation and leveraged lists are empty and
  // dropped.
  expect(listsOf('BTC')).toEqual(['tagAll: ETH', 'top: ETH', 'new_listing: ']);
});
