/*
 * Runs the converters of single values and `requireList` on the formats that servers send. In the
 * table, each row names a converter, several inputs and the one value that all of them must
 * become. The last test keeps empty lists apart from absent ones, which throw.
 */
import { expect, test } from 'vitest';
import {
  requireList,
  toBoolean,
  toDecimalText,
  toEnumValue,
  toNumberOrNaN,
  toOptionalId,
  toPageCursor,
  toTimestamp,
} from './fields';

enum State {
  Open = 'open',
  Done = 'done',
}
/**
 * Fixes the expected values, because the table calls each converter with a single value.
 */
const stateOf = (value: unknown) => toEnumValue(State, value);
const levelOf = (value: unknown) => toEnumValue([1, 2], value);
/**
 * Whole seconds, so that dividing by 1000 and the texts without decimals lose nothing.
 */
const timestamp = Date.UTC(2026, 0, 5, 15, 4, 9);

// In the text with "+0100", 16:04 minus 60 minutes is 15:04 UTC, and 0.000123 seconds round to 0
// milliseconds.
test.each<[(value: unknown) => unknown, unknown[], unknown]>([
  [toNumberOrNaN, [1.5, '1.5', ' 1.50 '], 1.5],
  [toNumberOrNaN, [undefined, null, '', ' ', 'None', true, {}, [], [7], Infinity], Number.NaN],
  [toDecimalText, ['0.1234567890123456789'], '0.1234567890123456789'],
  [toDecimalText, [1e-7, '1e-7', '1E-7', '0.0000001'], '0.0000001'],
  [toDecimalText, [-1.25e-9], '-0.00000000125'],
  [toDecimalText, [2.5e21, '2500000000000000000000'], '2500000000000000000000'],
  [toOptionalId, [42, '42'], '42'],
  [toOptionalId, [4.8e25, '48000000000000000000000000'], '48000000000000000000000000'],
  [toBoolean, [true, 1, '1', 'true', 'True'], true],
  [toBoolean, [false, 0, '0', 'false', undefined, null, '', {}], false],
  [
    toTimestamp,
    [
      timestamp,
      timestamp / 1000,
      String(timestamp),
      '2026-01-05 15:04:09',
      '2026-01-05T15:04:09Z',
      '2026-01-05T16:04:09.000123+0100',
    ],
    timestamp,
  ],
  // Small numbers are seconds, but the time of a date text is never converted again.
  [toTimestamp, ['1970-01-01T00:00:01.001Z'], 1001],
  [toTimestamp, [0, '0', '', null, undefined, 'soon'], Number.NaN],
  [stateOf, ['done', 'DONE'], State.Done],
  [stateOf, ['new_done', '', undefined, null, 1, {}], 'unknown'],
  [levelOf, [2, '2'], 2],
  [toPageCursor, [0, '0', '', null, undefined], undefined],
  [toPageCursor, ['x1', 'x1'], 'x1'],
])('%o converts %o to the same value', (read, inputs, value) => {
  // `toEqual` treats NaN as equal to NaN, which the rows for missing values need.
  expect(inputs.map(read)).toEqual(inputs.map(() => value));
});

test('distinguishes empty lists from missing ones', () => {
  // Entries that aren't records are dropped without an error.
  expect(requireList({ bots: [{ id: 1 }, null, 'x'] }, 'bots')).toEqual([{ id: 1 }]);
  expect(requireList([])).toEqual([]);
  // Some servers send null for an empty list.
  expect(requireList({ bots: null }, 'bots')).toEqual([]);
  // 3841 is the code of malformed responses.
  expect(() => requireList(undefined, 'bots')).toThrow(expect.objectContaining({ code: 3841 }));
  // The field is undefined here, not null, so it counts as missing.
  expect(() => requireList({ others: [] }, 'bots')).toThrow(expect.objectContaining({ code: 3841 }));
});
