import { expect, test } from 'vitest';
import type { Data } from './fields';
import { mergeUpdate } from './mergeUpdate';

const known = {
  side: 'SHORT',
  stop: '90',
  order: { price: '100', stop: '95' },
  coins: [{ base: 'BTC', share: 60 }, { base: 'ETH' }],
};

test.each<[string, Data, Data]>([
  ['tells nothing', { side: null, order: { price: '' }, coins: undefined }, {}],
  [
    'tells a 0, a no or an empty list',
    { stop: 0, side: false, coins: [] },
    { stop: 0, side: false, coins: [] },
  ],
  [
    'takes back what can be taken back',
    { stop: null, order: { stop: '' } },
    { stop: null, order: { price: '100', stop: '' } },
  ],
  ['leaves out what can be taken back', { stop: undefined, order: {} }, {}],
  ['changes a part of a part', { order: { price: '101' } }, { order: { price: '101', stop: '95' } }],
  ['changes an entry by its place', { coins: [{ share: 50 }] }, { coins: [{ base: 'BTC', share: 50 }] }],
  [
    'puts another entry into that place, which inherits nothing',
    { coins: [{ base: 'SOL' }, { base: 'BTC', share: null }] },
    { coins: [{ base: 'SOL' }, { base: 'BTC', share: 60 }] },
  ],
  [
    'adds an entry without a name, which inherits nothing',
    { coins: [{ base: 'BTC' }, { base: 'ETH' }, { price: '9' }] },
    { coins: [{ base: 'BTC', share: 60 }, { base: 'ETH' }, { price: '9' }] },
  ],
])('a push that %s', (_, push, changed) => {
  const before = structuredClone(known);
  expect(mergeUpdate(known, push, ['stop'])).toEqual({ ...known, ...changed });
  expect(known).toEqual(before);
});
