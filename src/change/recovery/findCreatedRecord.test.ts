/*
 * Checks which row of a server list counts as the record of a request whose response was lost.
 * Claims last for the whole run, and a successful find adds its own, so the ids used and the order
 * of calls affect later results.
 */
import { expect, test } from 'vitest';
import { claim, findCreatedRecord } from './findCreatedRecord';

/**
 * The 400 ms matter: a clock in whole seconds reports 12:00:07.000, which is before `since` but
 * must still count as new. Only 12:00:06 is older.
 */
const since = Date.UTC(2026, 5, 1, 12, 0, 7, 400);
const marks = { id: 'id', ownId: 'own', time: 'time' } as const;
const order = {
  id: '1',
  own: undefined as string | undefined,
  time: (since + 10) as number | string | undefined,
  side: 'buy',
  amount: '0.50' as string | null,
};
/**
 * `time: undefined` leaves that field open, and '0.50' matches '0.5' because amounts are compared
 * as numbers.
 */
const find = (...orders: (typeof order)[]) =>
  findCreatedRecord(orders, { id: 'mine', since }, marks, { side: 'buy', amount: '0.5', time: undefined })
    ?.id;

claim('another');
// Claims 5 for another request, but not the empty id, or the record with an empty id below would
// be excluded.
claim('a third', { order_id: 5, client_order_id: '' });

test.each([
  ['new, and as it was chosen', {}, '1'],
  ['new, and says nothing of money', { amount: null }, '1'],
  ['new, and tells money that nobody can read', { amount: 'NaN' }, '1'],
  ['new by a clock that counts in seconds', { time: Math.floor(since / 1000) }, '1'],
  ['new by its date', { time: '2026-06-01 12:00:08' }, '1'],
  ['older', { time: since - 1000 }, undefined],
  ['older by a clock that counts in seconds', { time: Math.floor(since / 1000) - 1 }, undefined],
  ['of other money', { amount: '0.51' }, undefined],
  ['on the other side', { side: 'sell' }, undefined],
  ['old, but bears the id', { own: 'mine', time: 1 }, '1'],
  ['without a time, but bears the id', { own: 'mine', time: undefined }, '1'],
  ['made by another request, whose id it bears', { own: 'another' }, undefined],
  ['made by another request, whose answer named it', { id: '5' }, undefined],
  ['under an id that the server has made up', { own: '0815' }, '1'],
  ['under an empty id', { own: '' }, '1'],
])('a record that is %s', (_, difference, found) => {
  // The sell order comes first, so taking the first new row would fail.
  expect(find({ ...order, id: '2', side: 'sell' }, { ...order, ...difference })).toBe(found);
});

test('between two that could be meant nobody guesses; one in two lists is one', () => {
  expect(() => find(order, { ...order, id: '3' })).toThrow('Several records');
  expect(find(order, order)).toBe('1');
});

test.each([
  ['an order', ''],
  ['one of several orders', '-1'],
])('what bears the id of another device may be its work alone: %s', (_, place) => {
  const idOf = (device: number) => `${device}f0c5c1e-7a70-4e5b-9d5c-0a4b0f6d7e11${place}`;
  const [mine, other] = [idOf(1), idOf(2)];
  const rows = [{ ...order, id: `6${place}`, own: other }];
  const findFor = (id: string) => findCreatedRecord(rows, { id, since }, marks, { side: 'buy' })?.id;
  // This must run first: finding `other` claims the row, after which `mine` would get `undefined`
  // instead of the error.
  expect(() => findFor(mine)).toThrow('Another device');
  expect(findFor(other)).toBe(`6${place}`);
});

test('a transfer of another device, which named it, is no work of this one', () => {
  const [mine, other] = ['1', '2'].map((device) => `${device}f0c5c1e7a704e5b9d5c0a4b0f6d7e11`);
  // Both ids name one field, so `isGiven` has to tell that it holds a request's id.
  const given = { id: 'own', ownId: 'own', time: 'time', isGiven: true } as const;
  const findFor = (id = '') =>
    findCreatedRecord([{ ...order, own: other }], { id, since }, given, { side: 'buy' });
  expect(() => findFor(mine)).toThrow('Another device');
  expect(findFor(other)).toMatchObject({ own: other });
});

test('one that could be meant, and doesn’t tell its age, was neither made nor not', () => {
  const untold = { ...order, id: '4', time: undefined };
  expect(() => find(untold)).toThrow('does not show yet');
  // A match with a valid time wins over the undated one.
  expect(find(untold, order)).toBe('1');
  expect(find({ ...untold, amount: '7' })).toBeUndefined();
});
