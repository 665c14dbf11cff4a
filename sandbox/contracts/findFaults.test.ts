/*
 * Pins the exact messages that findFaults returns for data that breaks a declaration, and the
 * empty list for data that fits. The declarations are built with the same helpers as the contracts
 * and cover nested objects, alternative forms, nullable fields, durations and JSON texts. toEqual
 * compares whole arrays, so the order of the messages counts too.
 */
import { expect, test } from 'vitest';
import { day } from '../core/spans';
import { fraction, price, signed } from './amounts';
import { assumed, jsonText, oneOf, optional } from './fields';
import { findFaults } from './findFaults';
import { anyText, date, text, wholeDaysMs } from './values';

// The last argument of `findFaults` is what is checked: numbers in a "body" (of a request) must be exact, those in a "reply"
// can be texts or numbers.

const limits = oneOf(
  { kind: 'rate', conf: { least: fraction, most: optional(oneOf(fraction, '')) } },
  { kind: 'price', conf: { limit: oneOf(price, '') } },
);
// No form fits least '8' completely, but kind fits the first one, so that form supplies the
// message and complaints about the price form stay out. Unknown fields are listed before missing
// ones.
test.each([
  [{ kind: 'rate', conf: { least: '0.08', most: '' } }, []],
  [{ kind: 'price', conf: { limit: '0' } }, []],
  // A percentage, and a field of the other form.
  [{ kind: 'rate', conf: { least: '8' } }, ['body/conf/least is no fraction: it counts percent']],
  [
    { kind: 'price', conf: { least: '0.08' } },
    ['body/conf has an unknown field: least', 'body/conf/limit is missing'],
  ],
  [{ kind: 'price', conf: [] }, ['body/conf is no record']],
])('a body %j has the problems %j', (body, faults) => {
  expect(findFaults(limits, body, 'body')).toEqual(faults);
});

test('checks assumed fields like all others', () => {
  const fields = { id: text, note: assumed(optional(anyText)) };
  expect(findFaults(fields, { id: 'a', note: 1 }, 'body')).toEqual(['body/note is no anyText: 1']);
});

test('a nullable field must be present', () => {
  const faultsOf = (body: object) => findFaults({ price: oneOf(price, null) }, body, 'body');
  expect(faultsOf({ price: null })).toEqual([]);
  expect(faultsOf({ price: '1.5' })).toEqual([]);
  // The reason after the colon comes from the first option, price, while null merely appears in
  // the list of names.
  expect(faultsOf({ price: '' })).toEqual(['body/price is no price or null: it is empty']);
  expect(faultsOf({})).toEqual(['body/price is missing']);
});

test('durations of whole days are in milliseconds, and dates have two digits for month and day', () => {
  const faultsOf = (body: object) => findFaults({ lasts: wholeDaysMs, from: date }, body, 'body');
  expect(faultsOf({ lasts: day, from: '2023-01-01' })).toEqual([]);
  // The wrong number is shown itself, the wrong date just as "string".
  expect(faultsOf({ lasts: 1, from: '2023-1-1' })).toEqual([
    'body/lasts is no wholeDaysMs: 1',
    'body/from is no date: string',
  ]);
});

test('compares with the form that matches completely, or else with the closest one', () => {
  const side = { sell: true };
  const closing = oneOf({ long: side, short: optional(side) }, { short: side });
  const faultsOf = (body: object) => findFaults(closing, body, 'body');
  expect(faultsOf({ long: { sell: true } })).toEqual([]);
  expect(faultsOf({ short: { sell: true } })).toEqual([]);
  // One of the sides is required. Problems are reported for the last form, as the first field of none of them matches.
  expect(faultsOf({})).toEqual(['body/short is missing']);
  // The second form would reject long as unknown. In the first form long fits, so that one is
  // chosen, and its short is checked although it is optional, because it is present.
  expect(faultsOf({ long: { sell: true }, short: {} })).toEqual(['body/short/sell is missing']);
});

test('checks the fields of JSON texts', () => {
  const fields = { exits: jsonText({ loss: optional({ value: signed(fraction) }) }) };
  const faultsOf = (exits: string) => findFaults(fields, { exits }, 'body');
  expect(faultsOf('')).toEqual([]);
  expect(faultsOf('{"loss":{"value":"-0.1"}}')).toEqual([]);
  expect(faultsOf('{"loss":{"value":"-10"}}')).toEqual([
    'body/exits/loss/value is no signed fraction: it counts percent',
  ]);
  // Text that can't be parsed gives a message, not an exception.
  expect(faultsOf('{')).toEqual(['body/exits is no record']);
});
