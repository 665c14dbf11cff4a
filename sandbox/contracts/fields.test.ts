import { expect, test } from 'vitest';
import { day } from '../core/spans';
import { changeFields, findFaults } from './fields';

// The last argument of `findFaults` is what is checked: numbers in a "body" (of a request) must be exact, those in a "reply"
// can be texts or numbers.

// " / " separates two forms. `rate|rate` is always "rate", `Fraction|` can be empty, and "?" marks optional fields.
const line = 'kind:rate|rate conf{least:Fraction most?:Fraction|} / kind:price|price conf{limit:Price|}';
test.each([
  [{ kind: 'rate', conf: { least: '0.08', most: '' } }, []],
  [{ kind: 'price', conf: { limit: '0' } }, []],
  // A percentage, and a field of the other form.
  [{ kind: 'rate', conf: { least: '8' } }, ['body/conf/least is no Fraction: it counts percent']],
  [
    { kind: 'price', conf: { least: '0.08' } },
    ['body/conf has an unknown field: least', 'body/conf/limit is missing'],
  ],
  [{ kind: 'price', conf: [] }, ['body/conf is no record']],
])('a body %j has the problems %j', (body, faults) => {
  expect(findFaults(line, body, 'body')).toEqual(faults);
});

// "~" marks fields that no real server has confirmed yet, and `blank` is a text that can be empty.
test('checks assumed fields like all others', () => {
  expect(findFaults('id ~note?:blank', { id: 'a', note: 1 }, 'body')).toEqual(['body/note is no blank: 1']);
});

test('a nullable field must be present', () => {
  const faultsOf = (body: object) => findFaults('price:Price|null', body, 'body');
  expect(faultsOf({ price: null })).toEqual([]);
  expect(faultsOf({ price: '1.5' })).toEqual([]);
  expect(faultsOf({ price: '' })).toEqual(['body/price is no Price|null: it is empty']);
  expect(faultsOf({})).toEqual(['body/price is missing']);
});

test('durations of type `days` are whole days in milliseconds, and dates have two digits for month and day', () => {
  const faultsOf = (body: object) => findFaults('lasts:days from:date', body, 'body');
  expect(faultsOf({ lasts: day, from: '2023-01-01' })).toEqual([]);
  expect(faultsOf({ lasts: 1, from: '2023-1-1' })).toEqual([
    'body/lasts is no days: 1',
    'body/from is no date: string',
  ]);
});

test('compares with the form that matches completely, or else with the closest one', () => {
  const closing = 'long{sell:true|true} short?{sell:true|true} / short{sell:true|true}';
  const faultsOf = (body: object) => findFaults(closing, body, 'body');
  expect(faultsOf({ long: { sell: true } })).toEqual([]);
  expect(faultsOf({ short: { sell: true } })).toEqual([]);
  // One of the sides is required. Problems are reported for the last form, as no first field matches.
  expect(faultsOf({})).toEqual(['body/short is missing']);
  expect(faultsOf({ long: { sell: true }, short: {} })).toEqual(['body/short/sell is missing']);
});

// These fields have the type `asTold`.
test('does not change fields that the app sends back unchanged or signs', () => {
  const response = { type: 'swap', payload: { kind: 'a' }, state: 'open' };
  expect(changeFields('type:asTold payload:asTold state', response, () => 'new')).toEqual({
    ...response,
    state: 'new',
  });
});

test.each([
  // Amounts are unsigned decimal texts.
  ['Base', '0.5', undefined],
  ['Base', '31000.', 'it ends in a point'],
  ['Base', '1e-7', 'it has an exponent'],
  ['Base', '+1', 'it has a plus sign'],
  ['Base', '-1', 'it is below 0'],
  ['Base', '007', 'it is no plain number'],
  ['Base', '1,000', 'it is no plain number'],
  ['Base', '', 'it is empty'],
  ['Base', 0.5, 'it is a number, not a text'],
  ['#Base', 0.5, undefined],
  ['#Base', '0.5', 'it is a text, not a number'],
  // Losses are negative; results can be negative.
  ['-Quote', '50', 'it is above 0'],
  ['±Quote', '-50', undefined],
  // 10% is 0.1 as a `Fraction`, and 10 as a `Percent`.
  ['±Fraction', '-0.1', undefined],
  ['±Fraction', '-10', 'it counts percent'],
  ['Fraction', '12.5', 'it counts percent'],
  ['Percent', '12.5', undefined],
])('in requests, %s rejects or accepts %j: %s', (kind, value, problem) => {
  const faults = problem ? [`body/it is no ${kind}: ${problem}`] : [];
  expect(findFaults(`it:${kind}`, { it: value }, 'body')).toEqual(faults);
});

test('in responses, numbers can be texts or numbers', () => {
  expect(findFaults('it:±Base', { it: -0.5 }, 'reply')).toEqual([]);
  expect(findFaults('it:Base', { it: -0.5 }, 'reply')).toEqual(['reply/it is no Base: it is below 0']);
});

test('the unit of a stop depends on its type', () => {
  const newStops = 'loss_stop?:Stop loss_stop_type? profit_stop?:Stop profit_stop_type?';
  const faultsOfNewBot = (body: object) => findFaults(newStops, body, 'body');
  expect(faultsOfNewBot({ loss_stop: '31000' })).toEqual([]);
  expect(faultsOfNewBot({ loss_stop: '-0.1', loss_stop_type: 'profit_ratio' })).toEqual([]);
  // Percentages instead of fractions, and a loss without its minus sign.
  expect(faultsOfNewBot({ loss_stop: '-10', loss_stop_type: 'profit_ratio' })).toHaveLength(1);
  expect(faultsOfNewBot({ loss_stop: '50', loss_stop_type: 'profit_amount' })).toHaveLength(1);
  expect(faultsOfNewBot({ profit_stop: '12.5', profit_stop_type: 'profit_ratio' })).toHaveLength(1);
  const faultsOfRunningBot = (body: object) => findFaults('value:Stop stop_type', body, 'body');
  expect(faultsOfRunningBot({ value: '20', stop_type: 'profit_amount' })).toEqual([]);
  // Prices can't be negative.
  expect(faultsOfRunningBot({ value: '-20', stop_type: 'price' })).toHaveLength(1);
});

test('checks the fields of JSON texts', () => {
  const faultsOf = (exits: string) => findFaults('exits:json{loss?{value:±Fraction}}', { exits }, 'body');
  expect(faultsOf('')).toEqual([]);
  expect(faultsOf('{"loss":{"value":"-0.1"}}')).toEqual([]);
  expect(faultsOf('{"loss":{"value":"-10"}}')).toEqual([
    'body/exits/loss/value is no ±Fraction: it counts percent',
  ]);
  expect(faultsOf('{')).toEqual(['body/exits is no record']);
});
