import { expect, test } from 'vitest';
import {
  changeFavorites,
  TYPE_ACCOUNT_ADD_FAVORITE_SYMBOL as add,
  TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL as refresh,
  TYPE_ACCOUNT_REMOVE_FAVORITE_SYMBOL as remove,
  TYPE_ACCOUNT_SET_TOP_FAVORITE_SYMBOL as setTop,
} from './favouriteList';

const pair = (base: string) => ({ exchange: 'velkor.v2', base, quote: 'USDT' });
const pairs = (names: string) => names.split(' ').filter(Boolean).map(pair);

test.each([
  ['a new pair comes last', add, pair('SOL'), 'BTC ETH SOL'],
  ['a known pair stays where it is', add, pair('BTC'), 'BTC ETH'],
  ['several new pairs come first', add, pairs('SOL ETH ADA'), 'SOL ADA BTC ETH'],
  ['one pair goes', remove, { base: 'BTC', quote: 'USDT' }, 'ETH'],
  ['several go', remove, pairs('BTC ETH SOL'), ''],
  ['a pair goes to the top', setTop, { base: 'ETH', quote: 'USDT' }, 'ETH BTC'],
  ['the list is another one', refresh, { favoriteSymbols: pairs('SOL') }, 'SOL'],
  ['an action about something else', 'other', pair('SOL'), 'BTC ETH'],
])('%s', (_name, type, data, after) => {
  expect(changeFavorites(pairs('BTC ETH'), { type, data })).toEqual(pairs(after));
});
