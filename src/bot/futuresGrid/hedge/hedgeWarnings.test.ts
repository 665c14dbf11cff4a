import { beforeEach, expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { hedgeOf, runningSide } from './hedgeForTests';
import { liquidationTip } from './hedgeWarnings';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

// The range of the hedge is that of its running side, from 100 to 200. The texts aren't loaded, so their ids are shown.
test.each([
  ['neither price', { up: 200, down: 100 }, ''],
  ['both prices', { up: 199, down: 101 }, 'hedge_grid_liquid_tips_in'],
  ['the lower price', { up: 250, down: 101 }, 'hedge_grid_liquid_tips_down'],
])('warns if %s of a liquidation is inside the range: %o', (_which, { up, down }, warning) => {
  const hedge = hedgeOf(runningSide, { ...runningSide, top: 300, status: 'canceled' });
  expect(liquidationTip(hedge, up, down)).toBe(warning);
});

test('shows no warning for a hedge without running sides', () =>
  expect(liquidationTip(hedgeOf(), 150, 120)).toBe(''));
