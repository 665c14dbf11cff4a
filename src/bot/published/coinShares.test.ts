/*
 * Checks the number, order and size of the parts that `mergeSmallShares` returns, but not their
 * names.
 */
import { expect, test } from 'vitest';
import { mergeSmallShares } from './coinShares';

const shares = (...parts: number[]) => parts.map((share, i) => ({ name: `C${i}`, share }));

// Seven shares stay unchanged, while the last two of eight become 0.1 + 0.1 = 0.2.
test.each([
  [shares(0.5, 0.5), [0.5, 0.5]],
  [shares(0.4, 0.1, 0.1, 0.1, 0.1, 0.1, 0.1), [0.4, 0.1, 0.1, 0.1, 0.1, 0.1, 0.1]],
  [shares(0.3, 0.1, 0.1, 0.1, 0.1, 0.1, 0.1, 0.1), [0.3, 0.1, 0.1, 0.1, 0.1, 0.1, 0.2]],
])('a chart has at most seven parts, the last one for all remaining coins', (all, parts) => {
  expect(mergeSmallShares(all).map(({ share }) => share)).toEqual(parts);
});
