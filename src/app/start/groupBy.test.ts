/*
 * Checks the order of groups, the order within them, and the index passed to the callback.
 */
import { expect, test } from 'vitest';
import { groupBy } from './groupBy';

test('groups items like `Map.groupBy`', () => {
  const words = ['bid', 'ask', 'ticker', 'book', 'pair'];
  // The index separates 'bid' from 'ask', although both have 3 letters.
  const byLength = (word: string, index: number) => (index === 0 ? 'first' : word.length);
  expect([...groupBy(words, byLength)]).toEqual([
    ['first', ['bid']],
    [3, ['ask']],
    [6, ['ticker']],
    [4, ['book', 'pair']],
  ]);
});
