import { expect, test } from 'vitest';
import { selectVisibleShortcuts } from './shortcutKeys';

/** Each letter is the key of a shortcut. The home page has room for seven. */
const availableKeys = new Set('abcdefghx');

test.each([
  ['keeps as many as fit', 'abcdefgh', '', 'abcdefg'],
  ['drops duplicates and keys that are not offered', 'abzac', '', 'abc'],
  ['puts a promoted one last', 'abcdefg', 'x', 'abcdefx'],
  ['leaves a promoted one where the user has put it', 'xab', 'x', 'xab'],
  ['keeps a promoted one that would no longer fit', 'abcdefgx', 'x', 'abcdefx'],
  ['drops a promoted one that is not offered', 'ab', 'z', 'ab'],
])('%s', (_, savedKeys, promotedKeys, expected) => {
  expect(selectVisibleShortcuts([...savedKeys], [...promotedKeys], availableKeys).join('')).toBe(expected);
});
