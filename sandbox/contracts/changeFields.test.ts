/*
 * Checks that changeFields leaves opaque fields alone while changing the others.
 */
import { expect, test } from 'vitest';
import { changeFields } from './changeFields';
import { opaque, text } from './values';

// Opaque fields are skipped before recursion, so even the nested kind stays 'a'; only state goes
// from 'open' to 'new'.
test('does not change fields that the app sends back unchanged or signs', () => {
  const response = { type: 'swap', payload: { kind: 'a' }, state: 'open' };
  const fields = { type: opaque, payload: opaque, state: text };
  expect(changeFields(fields, response, () => 'new')).toEqual({ ...response, state: 'new' });
});
