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
  ['has only empty fields', { side: null, order: { price: '' }, coins: undefined }, {}],
  ['has 0, false or an empty list', { stop: 0, side: false, coins: [] }, { stop: 0, side: false, coins: [] }],
  [
    'clears fields that can be cleared',
    { stop: null, order: { stop: '' } },
    { stop: null, order: { price: '100', stop: '' } },
  ],
  ['omits fields that can be cleared', { stop: undefined, order: {} }, {}],
  ['changes a nested field', { order: { price: '101' } }, { order: { price: '101', stop: '95' } }],
  // Lists get the length of the update: ETH is removed. An entry without a coin updates the one at its position.
  ['changes a list entry', { coins: [{ share: 50 }] }, { coins: [{ base: 'BTC', share: 50 }] }],
  // Entries with a coin are matched by it, whatever their position.
  [
    'replaces a list entry, which inherits nothing',
    { coins: [{ base: 'SOL' }, { base: 'BTC', share: null }] },
    { coins: [{ base: 'SOL' }, { base: 'BTC', share: 60 }] },
  ],
  [
    'adds an unnamed list entry, which inherits nothing',
    { coins: [{ base: 'BTC' }, { base: 'ETH' }, { price: '9' }] },
    { coins: [{ base: 'BTC', share: 60 }, { base: 'ETH' }, { price: '9' }] },
  ],
])('merges an update that %s', (_, push, changed) => {
  const before = structuredClone(known);
  // Updates can only clear the field `stop`.
  expect(mergeUpdate(known, push, ['stop'])).toEqual({ ...known, ...changed });
  expect(known).toEqual(before);
});
