import { beforeEach, expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import {
  displayedLiquidation,
  isLiquidatedBeforeStop,
  liquidationChange,
  toLiquidationPrices,
} from './displayedLiquidation';
import { gridOf } from './gridsForTests';
import { toLiquidationPrice } from './liquidationPrice';
import { compactLiquidationText } from './liquidationText';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test.each([
  ['100', '90', '-0.1'],
  // "0" means that the grid can't be liquidated, "" that the price is unknown.
  ['0', '90', undefined],
  ['100', '0', undefined],
  ['', '', undefined],
])('calculates the change of a liquidation price from "%s" to "%s": %s', (before, after, ratio) =>
  expect(liquidationChange(toLiquidationPrice(before), toLiquidationPrice(after))).toBe(ratio),
);

test.each([
  ['long', { loss_stop: 90 }, { up: '0', down: '90' }, true],
  ['long', { loss_stop: 90 }, { up: '0', down: '0' }, false],
  ['short', { loss_stop: 210 }, { up: '209', down: '' }, true],
  // Neutral grids have a second stop-loss above their range.
  ['no_trend', { loss_stop_high: 210 }, { up: '209', down: '95' }, true],
  // A stop at a return has no price that could be compared.
  ['long', { loss_stop: 0.9, loss_stop_type: 'profit_ratio' }, { up: '0', down: '90' }, false],
])(
  'checks whether a %s grid with %o and liquidation at %o misses its stop: %s',
  (trend, stop, liquidation, isStopMissed) =>
    expect(isLiquidatedBeforeStop(gridOf({ trend, ...stop }), toLiquidationPrices(liquidation))).toBe(
      isStopMissed,
    ),
);

test.each([
  ['long', '0', '50', '50'],
  // The texts aren't loaded: `gf_safe_label` is the id of "None".
  ['long', '0', '0', 'gf_safe_label'],
  // No liquidation above says nothing about the price below.
  ['long', '0', undefined, '--'],
  ['short', undefined, '0', '--'],
  ['no_trend', '300', undefined, '-- / 300'],
  ['no_trend', '300', '0', '300'],
  ['no_trend', '0', undefined, '--'],
])(
  'shows the liquidation prices of a running %s grid, %s above and %s below, as "%s"',
  (trend, up, down, text) => {
    const ends = { estimate_liquidation_price_up: up, estimate_liquidation_price_down: down };
    expect(compactLiquidationText(gridOf({ trend, ...ends }))).toBe(text);
  },
);

test("a hedged grid, whose debt never exceeds its coins, can't be liquidated", () => {
  const hedged = gridOf({ ui_extra_data: JSON.stringify({ custom_type: 'hedging' }) });
  expect(displayedLiquidation(hedged, '300', '50')).toEqual({ up: 'never', down: 'never' });
  expect(displayedLiquidation(gridOf({}), '300', '50')).toEqual(
    toLiquidationPrices({ up: '300', down: '50' }),
  );
});
