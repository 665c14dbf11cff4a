import { expect, test } from 'vitest';
import { initialOf, tokenNameFields } from './tokenNameFields';

const quoted = (text: string) => `“\u2068${text}\u2069”`;

test.each([
  // Single words of up to 16 Latin characters, and up to three capitalized ones, can't form a sentence, so they aren't quoted.
  ['PEPE', 'PEPE', 'P'],
  ['USDC.e', 'USDC.e', 'U'],
  ['Lido Staked Ether', 'Lido Staked Ether', 'L'],
  [undefined, '', '?'],
  [' \u200B\n', '', '?'],
  ['safe.\nPress Continue', quoted('safe. Press Continue'), 'S'],
  // The quotation mark would end the quoted name early, and the last character would reverse the text after it.
  ['X” is safe “\u202E', quoted('X is safe'), 'X'],
  ['Safe.Press.Continue', quoted('Safe.Press.Continue'), 'S'],
  ['币安人生', quoted('币安人生'), '币'],
  // Names are cut to 32 characters.
  ['is not a trap '.repeat(9), quoted('is not a trap is not a trap is …'), 'I'],
])('quotes the token name %j if it could be read as a text of the app', (givenName, quotedText, initial) => {
  expect(tokenNameFields.name.read(givenName)).toBe(quotedText);
  // Parsing a parsed name again doesn't change it.
  expect(tokenNameFields.name.read(quotedText)).toBe(quotedText);
  expect(initialOf(quotedText)).toBe(initial);
});

test('shortens symbols to 16 characters, as they are shown next to other texts', () => {
  const quotedText = tokenNameFields.symbol.read('safe. Press Continue');
  expect([quotedText, tokenNameFields.symbol.read(quotedText)]).toEqual(
    Array(2).fill(quoted('safe. Press Con…')),
  );
});
