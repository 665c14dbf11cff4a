/*
 * Checks which shortcuts the home page shows, using letters as keys so that lists can be written
 * as strings.
 */
import { expect, test } from 'vitest';
import { shownShortcuts } from './shortcutKeys';

/**
 * Lacks `z`, which the cases use as a key that is not offered.
 */
const offered = new Set('abcdefghx');

test.each([
  ['the first ones that there is place for', 'abcdefgh', '', 'abcdefg'],
  ['each once, and none that is not offered', 'abzac', '', 'abc'],
  ['what is put forward takes the last place', 'abcdefg', 'x', 'abcdefx'],
  ['what is put forward stays where the user has it', 'xab', 'x', 'xab'],
  ['nor is it lost behind the last place', 'abcdefgx', 'x', 'abcdefx'],
  ['what is put forward must be offered, too', 'ab', 'z', 'ab'],
])('%s', (_, own, forced, shown) => {
  expect(shownShortcuts([...own], [...forced], offered).join('')).toBe(shown);
});
