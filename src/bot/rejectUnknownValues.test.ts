/*
 * Covers both outcomes of the check: an error for NaN at either depth, and no error for blanks.
 */
import { expect, test } from 'vitest';
import { rejectUnknownValues } from './rejectUnknownValues';

test.each([[{ top: '2', bottom: 'NaN' }], [{ list: [{ value: Number.NaN }] }]])(
  'rejects a request with NaN as a text, or as a number in a nested record (%#)',
  (request) => {
    // The arrow function delays the call, so that `toThrow` can catch the error.
    expect(() => rejectUnknownValues(request)).toThrow(
      expect.objectContaining({ message: 'error_code_FIGURE_UNKNOWN' }),
    );
  },
);

test('accepts empty and undefined values', () => {
  expect(() =>
    rejectUnknownValues({ condition: '', note: undefined, limit: null, amount: '0' }),
  ).not.toThrow();
});
