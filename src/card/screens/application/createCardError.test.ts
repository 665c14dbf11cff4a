import { expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { createCardError } from './createCardError';

test.each([
  // The first and the last code for rejected fields of the form.
  [511_030, $st('create_visa_failed_reason_fields', { code: 511_030 })],
  [511_100, $st('create_visa_failed_reason_fields', { code: 511_100 })],
  // For other codes, the service's own message is shown.
  [512_002, `no\n${$st('common_error_code', { code: 512002 })}`],
  [511_029, `no\n${$st('common_error_code', { code: 511029 })}`],
  [511_101, `no\n${$st('common_error_code', { code: 511101 })}`],
])('explains the error code %i', (code, text) => {
  setDependenciesForTests('https://velkor.test');
  expect(createCardError($st, { code, message: 'no' })).toBe(text);
});
