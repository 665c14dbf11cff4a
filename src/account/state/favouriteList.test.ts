/*
 * Runs `changeFavorites` on the list BTC, ETH with one action per row, and compares the resulting
 * order.
 */
import { expect, test } from 'vitest';
import {
  changeFavorites,
  TYPE_ACCOUNT_ADD_FAVORITE_SYMBOL as add,
  TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL as refresh,
  TYPE_ACCOUNT_REMOVE_FAVORITE_SYMBOL as remove,
  TYPE_ACCOUNT_SET_TOP_FAVORITE_SYMBOL as setTop,
} from './favouriteList';

const pair = (base: string) => ({ exchange: 'velkor.v2', base, quote: 'USDT' });
/**
 * Splitting an empty text gives one empty name, which the filter drops, so '' stands for an empty
 * list.
 */
const pairs = (names: string) => names.split(' ').filter(Boolean).map(pair);

// Pairs match by `base` and `quote` alone, so the rows for removing and moving can omit
// `exchange`.
test.each([
  ['appends a new pair', add, pair('SOL'), 'BTC ETH SOL'],
  ['keeps the position of an existing pair', add, pair('BTC'), 'BTC ETH'],
  ['inserts several pairs at the start, except existing ones', add, pairs('SOL ETH ADA'), 'SOL ADA BTC ETH'],
  ['removes one pair', remove, { base: 'BTC', quote: 'USDT' }, 'ETH'],
  ['removes several pairs', remove, pairs('BTC ETH SOL'), ''],
  ['moves a pair to the top', setTop, { base: 'ETH', quote: 'USDT' }, 'ETH BTC'],
  ['replaces the list', refresh, { favoriteSymbols: pairs('SOL') }, 'SOL'],
  ['ignores other actions', 'other', pair('SOL'), 'BTC ETH'],
])('%s', (_name, type, data, after) => {
  expect(changeFavorites(pairs('BTC ETH'), { type, data })).toEqual(pairs(after));
});
