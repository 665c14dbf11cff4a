import { beforeEach, expect, test } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { gridOf } from './gridsForTests';
import { isLiquidatedBeforeStop, liquidationChange, shownLiquidation } from './shownLiquidation';

beforeEach(() => lendForTests('http://127.0.0.1:9'));

test.each([
  ['100', '90', '-0.1'],
  ['0', '90', undefined],
  ['100', '0', undefined],
  ['', '', undefined],
])('liquidation moves from "%s" to "%s" by %s', (before, after, ratio) =>
  expect(liquidationChange(before, after)).toBe(ratio),
);

test.each([
  ['long', { loss_stop: 90 }, { up: '0', down: '90' }, true],
  ['long', { loss_stop: 90 }, { up: '0', down: '0' }, false],
  ['short', { loss_stop: 210 }, { up: '209', down: '' }, true],
  ['no_trend', { loss_stop_high: 210 }, { up: '209', down: '95' }, true],
  ['long', { loss_stop: 0.9, loss_stop_type: 'profit_ratio' }, { up: '0', down: '90' }, false],
])('a %s grid with %o, liquidated at %o, before its stop: %s', (trend, stop, liquidation, isLost) =>
  expect(isLiquidatedBeforeStop(gridOf({ trend, ...stop }), liquidation)).toBe(isLost),
);

test('no price can take the money of a grid that owes no more than it holds', () => {
  const hedged = gridOf({ ui_extra_data: JSON.stringify({ custom_type: 'hedging' }) });
  expect(shownLiquidation(hedged, '300', '50')).toEqual({ up: '0', down: '0' });
  expect(shownLiquidation(gridOf({}), '300', '50')).toEqual({ up: '300', down: '50' });
});
