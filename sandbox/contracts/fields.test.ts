import { expect, test } from 'vitest';
import { day } from '../core/spans';
import { changeFields, findFaults } from './fields';

const line = 'kind:rate|rate conf{least:Fraction most?:Fraction|} / kind:price|price conf{limit:Price|}';
test.each([
  [{ kind: 'rate', conf: { least: '0.08', most: '' } }, []],
  [{ kind: 'price', conf: { limit: '0' } }, []],
  // Percent, and what belongs to the other form.
  [{ kind: 'rate', conf: { least: '8' } }, ['body/conf/least is no Fraction: it counts percent']],
  [
    { kind: 'price', conf: { least: '0.08' } },
    ['body/conf has an unknown field: least', 'body/conf/limit is missing'],
  ],
  [{ kind: 'price', conf: [] }, ['body/conf is no record']],
])('of %j, %j is wrong', (body, faults) => {
  expect(findFaults(line, body, 'body')).toEqual(faults);
});

test('a field that was made up here is checked like the others', () => {
  expect(findFaults('id ~note?:blank', { id: 'a', note: 1 }, 'body')).toEqual(['body/note is no blank: 1']);
});

test('a field that may hold nothing is there all the same', () => {
  const faultsOf = (body: object) => findFaults('price:Price|null', body, 'body');
  expect(faultsOf({ price: null })).toEqual([]);
  expect(faultsOf({ price: '1.5' })).toEqual([]);
  expect(faultsOf({ price: '' })).toEqual(['body/price is no Price|null: it is empty']);
  expect(faultsOf({})).toEqual(['body/price is missing']);
});

test('a length in days is told in milliseconds, and a day with all its digits', () => {
  const faultsOf = (body: object) => findFaults('lasts:days from:date', body, 'body');
  expect(faultsOf({ lasts: day, from: '2023-01-01' })).toEqual([]);
  expect(faultsOf({ lasts: 1, from: '2023-1-1' })).toEqual([
    'body/lasts is no days: 1',
    'body/from is no date: string',
  ]);
});

test('of several forms, the one that fits as a whole counts', () => {
  const closing = 'long{sell:true|true} short?{sell:true|true} / short{sell:true|true}';
  const faultsOf = (body: object) => findFaults(closing, body, 'body');
  expect(faultsOf({ long: { sell: true } })).toEqual([]);
  expect(faultsOf({ short: { sell: true } })).toEqual([]);
  // Which side is closed is never left open.
  expect(faultsOf({})).toEqual(['body/short is missing']);
  expect(faultsOf({ long: { sell: true }, short: {} })).toEqual(['body/short/sell is missing']);
});

test('what goes back to the servers, or is signed, is never told otherwise', () => {
  const answer = { type: 'swap', payload: { kind: 'a' }, state: 'open' };
  expect(changeFields('type:asTold payload:asTold state', answer, () => 'new')).toEqual({
    ...answer,
    state: 'new',
  });
});

test.each([
  // Amounts are plain texts, without a sign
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
  // A loss is below 0, and a gain or a loss may be
  ['-Quote', '50', 'it is above 0'],
  ['±Quote', '-50', undefined],
  // What is typed as percent travels as a fraction
  ['±Fraction', '-0.1', undefined],
  ['±Fraction', '-10', 'it counts percent'],
  ['Fraction', '12.5', 'it counts percent'],
  ['Percent', '12.5', undefined],
])('sent as %s, %j: %s', (kind, value, flaw) => {
  const faults = flaw ? [`body/it is no ${kind}: ${flaw}`] : [];
  expect(findFaults(`it:${kind}`, { it: value }, 'body')).toEqual(faults);
});

test('servers tell figures as texts or numbers', () => {
  expect(findFaults('it:±Base', { it: -0.5 }, 'reply')).toEqual([]);
  expect(findFaults('it:Base', { it: -0.5 }, 'reply')).toEqual(['reply/it is no Base: it is below 0']);
});

test('where a bot ends is measured as its type says', () => {
  const newStops = 'loss_stop?:Stop loss_stop_type? profit_stop?:Stop profit_stop_type?';
  const ofNew = (body: object) => findFaults(newStops, body, 'body');
  expect(ofNew({ loss_stop: '31000' })).toEqual([]);
  expect(ofNew({ loss_stop: '-0.1', loss_stop_type: 'profit_ratio' })).toEqual([]);
  expect(ofNew({ loss_stop: '-10', loss_stop_type: 'profit_ratio' })).toHaveLength(1);
  expect(ofNew({ loss_stop: '50', loss_stop_type: 'profit_amount' })).toHaveLength(1);
  expect(ofNew({ profit_stop: '12.5', profit_stop_type: 'profit_ratio' })).toHaveLength(1);
  const ofRunning = (body: object) => findFaults('value:Stop stop_type', body, 'body');
  expect(ofRunning({ value: '20', stop_type: 'profit_amount' })).toEqual([]);
  expect(ofRunning({ value: '-20', stop_type: 'price' })).toHaveLength(1);
});

test('a record that travels as a text is read, too', () => {
  const faultsOf = (exits: string) => findFaults('exits:json{loss?{value:±Fraction}}', { exits }, 'body');
  expect(faultsOf('')).toEqual([]);
  expect(faultsOf('{"loss":{"value":"-0.1"}}')).toEqual([]);
  expect(faultsOf('{"loss":{"value":"-10"}}')).toEqual([
    'body/exits/loss/value is no ±Fraction: it counts percent',
  ]);
  expect(faultsOf('{')).toEqual(['body/exits is no record']);
});
