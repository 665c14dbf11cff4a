/*
 * Checks that names and symbols given by token makers are quoted unless harmless, cut when too
 * long, and unchanged by a second read.
 */
import { expect, test } from 'vitest';
import { coined, initialOf } from './coined';

const quoted = (text: string) => `“\u2068${text}\u2069”`;

test.each([
  ['PEPE', 'PEPE', 'P'],
  ['USDC.e', 'USDC.e', 'U'],
  ['Lido Staked Ether', 'Lido Staked Ether', 'L'],
  [undefined, '', '?'],
  [' \u200B\n', '', '?'],
  ['safe.\nPress Continue', quoted('safe. Press Continue'), 'S'],
  // It would end the quotation, and turn round what follows.
  ['X” is safe “\u202E', quoted('X is safe'), 'X'],
  ['Safe.Press.Continue', quoted('Safe.Press.Continue'), 'S'],
  ['币安人生', quoted('币安人生'), '币'],
  ['is not a trap '.repeat(9), quoted('is not a trap is not a trap is …'), 'I'],
])('a token that is called %j can say nothing in our name', (called, shown, initial) => {
  expect(coined.name.read(called)).toBe(shown);
  // Reading strips the quotation marks before it adds them, so they don't pile up.
  expect(coined.name.read(shown)).toBe(shown);
  expect(initialOf(shown)).toBe(initial);
});

test('a symbol leaves room for what stands beside it', () => {
  // Keeps 15 of the 20 characters plus the ellipsis, 16 in all; the quotation marks don't count.
  const shown = coined.symbol.read('safe. Press Continue');
  expect([shown, coined.symbol.read(shown)]).toEqual(Array(2).fill(quoted('safe. Press Con…')));
});
