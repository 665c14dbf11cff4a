/*
 * Compares whole parsed values, so a long id must arrive as a string and a shorter number as a
 * number.
 */
import { expect, test } from 'vitest';
import { parseJson } from './parseJson';

// 9007199254740993 is 2^53 + 1, which `JSON.parse` alone would round to 9007199254740992.
test.each<[string, unknown]>([
  // Integers with 16 or more digits become strings.
  ['{"id":9007199254740993}', { id: '9007199254740993' }],
  ['[ -12345678901234567890, 1.5 ]', ['-12345678901234567890', 1.5]],
  // Numbers within texts stay unchanged.
  ['{"note":"a \\":9007199254740993, b","id": 42}', { note: 'a ":9007199254740993, b', id: 42 }],
  [
    '{"price":0.1234567890123,"size":12345678901234.5}',
    { price: 0.1234567890123, size: 12_345_678_901_234.5 },
  ],
  ['{"time":1700000000000}', { time: 1_700_000_000_000 }],
])('%s keeps all digits of ids', (text, value) => {
  expect(parseJson(text)).toEqual(value);
});
