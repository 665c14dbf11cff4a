import { expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { errorReason } from './errorReason';

test.each([
  [{ code: 40_011, message: 'Too many requests' }, 'Too many requests\nCode: 40011'],
  [new Error('Failed to fetch'), 'Failed to fetch'],
  // Text codes are internal and not shown.
  [{ code: 'OUR_OWN', message: 'Too late' }, 'Too late'],
  // Without a message, raw data is omitted.
  [{ code: 40_999, data: { html: '<p>' } }, 'Code: 40999'],
  ['Out of order', 'Out of order'],
  [undefined, undefined],
  [null, undefined],
])('describes %j as %j', (error, reason) => {
  expect(errorReason(error, $st)).toBe(reason);
});
