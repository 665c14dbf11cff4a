import { expect, test } from 'vitest';
import { changeFields, findFaults } from './fields';

const line = 'kind:rate|rate conf{least:share most?:share} / kind:price|price conf{limit:limit}';
test.each([
  [{ kind: 'rate', conf: { least: '0.08', most: '' } }, []],
  [{ kind: 'price', conf: { limit: '0' } }, []],
  // Percent, and what belongs to the other form.
  [{ kind: 'rate', conf: { least: '8' } }, ['body/conf/least is no share: "8"']],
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
  const faultsOf = (body: object) => findFaults('price:decimal|null', body, 'body');
  expect(faultsOf({ price: null })).toEqual([]);
  expect(faultsOf({ price: '1.5' })).toEqual([]);
  expect(faultsOf({ price: '' })).toEqual(['body/price is no decimal|null: ""']);
  expect(faultsOf({})).toEqual(['body/price is missing']);
});

test('a length in days is told in milliseconds, and a day with all its digits', () => {
  const faultsOf = (body: object) => findFaults('lasts:days from:date', body, 'body');
  expect(faultsOf({ lasts: 86_400_000, from: '2023-01-01' })).toEqual([]);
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
