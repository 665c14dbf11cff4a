import { expect, test } from 'vitest';
import { noExits } from '@/futures/exits/exit';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { defaultSourceOf, sharedExitsOf } from './copyRules';
import { sharedOrderOf } from './sharedOrder';

const bonus = { type: 'bonus', id: '1', amount: '50' } as const;
// Expected: `undefined` while the bonuses, or whether one is in use, are still loading.
test.each([
  ['50', false, [bonus], bonus],
  ['51', false, [bonus], { type: 'own' }],
  ['50', true, [bonus], { type: 'own' }],
  ['50', undefined, [bonus], undefined],
  ['50', false, undefined, undefined],
])(
  'default funding for a minimum of %s, a bonus in use: %s, bonuses: %j',
  (minInvest, isBonusInUse, bonuses, funding) => {
    expect(defaultSourceOf({ bonuses, minInvest, isBonusInUse })).toEqual(funding);
  },
);

const position: OneClickOrder = {
  hm_order_id: '1',
  status: 'open',
  create_time: 1,
  base: 'BTC.PERP',
  quote: 'USDT',
  side: 'SELL',
  sideForUI: 'SELL',
  symbolMode: 'normal',
  symbolForUI: { base: 'BTC.PERP', quote: 'USDT' },
  leverage: '10',
  quote_invest: '100',
};

test('a copied stop-loss by amount becomes a share of the margin', () => {
  const exits = [noExits[0], { mode: 'sl', by: 'amount', value: '30', quantity: '0.01' }] as const;
  // Nothing of this short position is filled yet (`qty_short`), so the amount applies to all of it in spite of `quantity`.
  const [, stop] = sharedExitsOf({ ...position, qty_short: '0', quote_invest: '200', exits });
  // 30 of the invested 200.
  expect(stop).toEqual({ mode: 'sl', by: 'percent', value: '15' });
});

test.each([
  [
    'that is open',
    { position_qty: '0.02', active_position_avg_price: '50000', active_position_avg_price_for_ui: '50000' },
    '0.02',
  ],
  // 100 with a leverage of 10, at a price of 20,000.
  ['that is pending', { is_waiting_limit: true, priceForUI: '20000' }, '0.05'],
  ['that is being opened', {}, undefined],
  ['that has ended', { status: 'closed', active_position_avg_price_for_ui: '50000' }, undefined],
])('a position %s is shared with its size in the displayed coin', (_, state, amount) => {
  expect(sharedOrderOf({ ...position, ...state }, pairForTests('BTC.PERP/USDT'))?.amount).toBe(amount);
});
