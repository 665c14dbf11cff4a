/*
 * Checks how exits are translated between the form and the stored JSON, in both directions. Typed
 * percentages are stored as fractions, and the value of a stop-loss changes its sign when it is a
 * percentage or an amount, but not when it is a price. What can't be translated must never turn
 * into a usable price.
 */
import { expect, test } from 'vitest';
import { type Exit, noExits } from '@/futures/exits/exit';
import { parseExits, parsePartExits, serializeExits } from '@/futures/exits/serializeExits';

test.each<[Exit, object]>([
  [
    { mode: 'tp', by: 'percent', value: '10' },
    { mode: 'simple_rate', details: [{ value: '0.1' }] },
  ],
  [
    { mode: 'sl', by: 'percent', value: '10' },
    { mode: 'simple_rate', details: [{ value: '-0.1' }] },
  ],
  // A negative stop-loss locks in a profit.
  [
    { mode: 'sl', by: 'percent', value: '-5' },
    { mode: 'simple_rate', details: [{ value: '0.05' }] },
  ],
  [
    { mode: 'sl', by: 'amount', value: '30' },
    { mode: 'simple_amount', details: [{ value: '-30' }] },
  ],
  [
    { mode: 'tp', by: 'price', value: '70000' },
    { mode: 'simple_price', details: [{ value: '70000' }] },
  ],
  [
    { mode: 'tp', by: 'trailing', value: '2', from: '10', quantity: '0.5' },
    { mode: 'simple_trailing', trailing: { draw_down: '0.02', trigger_rate: '0.1' }, amount: '0.5' },
  ],
])('saves %o and shows it again as typed', (exit, side) => {
  const stored = serializeExits([exit]);
  const name = exit.mode === 'tp' ? 'profit' : 'loss';
  // The other side must be missing altogether, not stored as empty.
  expect(JSON.parse(stored)).toEqual({ [name]: side, version: 'v2' });
  // parseExits returns an entry for either side, so the exit is searched for among them.
  expect(parseExits(stored)).toContainEqual(exit);
});

test.each(['', '0', '0.00', '-'])(
  'does not save "%s" as a stop-loss, which would close the position at once',
  (value) => {
    // Covers zero in several spellings and a minus sign without digits. Nothing is stored, not
    // even the version.
    expect(serializeExits([{ mode: 'sl', by: 'percent', value }])).toBe('');
  },
);

test('ignores stored exits without a value', () => {
  expect(
    parseExits({ profit: { mode: 'simple_trailing' }, loss: { mode: 'simple_rate', details: [] } }),
  ).toEqual(noExits);
});

test('exits in an unknown unit can be cancelled, but are neither read as prices nor saved again', () => {
  const stored = { mode: 'simple_ticks', value: '5', amount: '0.5', id: '7', conf_type: 'loss' };
  // `by` is only a placeholder. Without a value, the exit isn't saved.
  const unclear = { mode: 'sl', by: 'price', value: '', quantity: '0.5', id: '7', isUnclear: true };
  // The quantity and the id are kept, as cancelling needs the id, but the 5 is dropped because its
  // unit is unknown.
  expect(parsePartExits({ loss_conf_list: [stored] })).toEqual([unclear]);
  const whole = parseExits({ loss: { mode: 'simple_ticks', details: [{ value: '5' }] } });
  // The take-profit comes first and stays as if none were set; only the unreadable side is marked
  // as unclear.
  expect(whole).toEqual([noExits[0], { mode: 'sl', by: 'price', value: '', isUnclear: true }]);
});
