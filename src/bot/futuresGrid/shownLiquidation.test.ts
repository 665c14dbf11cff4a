/*
 * Pins down how liquidation prices are compared and worded: the relative move between two of them,
 * whether one comes before the stop-loss, and the short text for a running grid. Throughout, a
 * price of 0 means no liquidation at that end, which differs from a missing price.
 */
import { beforeEach, expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { gridOf } from './gridsForTests';
import { toLiquidationPrice } from './liquidationPrice';
import { briefLiquidation } from './liquidationText';
import { bothEnds, isLiquidatedBeforeStop, liquidationChange, shownLiquidation } from './shownLiquidation';

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

// The ratio is relative to the old price: (90 - 100) / 100 = -0.1. It is undefined if either price
// is zero or empty.
test.each([
  ['100', '90', '-0.1'],
  ['0', '90', undefined],
  ['100', '0', undefined],
  ['', '', undefined],
])('liquidation moves from "%s" to "%s" by %s', (before, after, ratio) =>
  expect(liquidationChange(toLiquidationPrice(before), toLiquidationPrice(after))).toBe(ratio),
);

// A liquidation exactly at the stop, 90 and 90, already counts as before it. A stop given as a
// profit ratio isn't a price, so it isn't compared.
test.each([
  ['long', { loss_stop: 90 }, { up: '0', down: '90' }, true],
  ['long', { loss_stop: 90 }, { up: '0', down: '0' }, false],
  ['short', { loss_stop: 210 }, { up: '209', down: '' }, true],
  ['no_trend', { loss_stop_high: 210 }, { up: '209', down: '95' }, true],
  ['long', { loss_stop: 0.9, loss_stop_type: 'profit_ratio' }, { up: '0', down: '90' }, false],
])('a %s grid with %o, liquidated at %o, before its stop: %s', (trend, stop, liquidation, isLost) =>
  expect(isLiquidatedBeforeStop(gridOf({ trend, ...stop }), bothEnds(liquidation))).toBe(isLost),
);

// A neutral grid shows both ends once one has a price and the other is unknown, but drops an end
// that is 0.
test.each([
  ['long', '0', '50', '50'],
  ['long', '0', '0', 'gf_safe_label'],
  // That it can't be lost above says nothing of what is below.
  ['long', '0', undefined, '--'],
  ['short', undefined, '0', '--'],
  ['no_trend', '300', undefined, '-- / 300'],
  ['no_trend', '300', '0', '300'],
  ['no_trend', '0', undefined, '--'],
])('a running %s grid that is lost at %s above and %s below reads "%s"', (trend, up, down, text) => {
  const ends = { estimate_liquidation_price_up: up, estimate_liquidation_price_down: down };
  expect(briefLiquidation(gridOf({ trend, ...ends }))).toBe(text);
});

test('no price can take the money of a grid that owes no more than it holds', () => {
  // Both grids get the same prices, 300 and 50, so the different results come from custom_type.
  const hedged = gridOf({ ui_extra_data: JSON.stringify({ custom_type: 'hedging' }) });
  expect(shownLiquidation(hedged, '300', '50')).toEqual({ up: 'never', down: 'never' });
  expect(shownLiquidation(gridOf({}), '300', '50')).toEqual(bothEnds({ up: '300', down: '50' }));
});
