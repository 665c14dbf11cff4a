/*
 * Expects an exception for NaN, both as text and nested in a list, and none for blanks or '0'.
 */
import { expect, test } from 'vitest';
import { refuseUnknown } from './refuseUnknown';

test.each([[{ top: '2', bottom: 'NaN' }], [{ list: [{ value: Number.NaN }] }]])(
  '%j is not sent',
  (request) => {
    // The message is the text's id, since no translations are loaded.
    expect(() => refuseUnknown(request)).toThrow(
      expect.objectContaining({ message: 'error_code_FIGURE_UNKNOWN' }),
    );
  },
);

test('what is empty or left out is known', () => {
  expect(() => refuseUnknown({ condition: '', note: undefined, limit: null, amount: '0' })).not.toThrow();
});
