/*
 * Checks how stop-losses are judged against a position's liquidation price: one stop alone,
 * several stops that together may close the position, and one that is merely near that price. The
 * last test covers a liquidation price that must not limit stops at all.
 */
import { expect, test } from 'vitest';
import type { Exit } from './exit';
import { exitProblemOf } from './exitProblems';
import { areStopsTooLate, isCloseToLiquidation, isStopPastLiquidation } from './liquidationChecks';
import { positionOf, sl, tp } from './positionToExitForTests';

test.each<[exit: Exit, isLong: boolean, liquidation: number | undefined, isTooLate: boolean]>([
  [sl('89.9'), true, 90, true],
  [sl('90'), true, 90, true],
  [sl('90.1'), true, 90, false],
  [sl('110'), false, 110, true],
  [sl('109.9'), false, 110, false],
  // Only applies to stop-losses with a price, and only if the liquidation price is known.
  [sl('80'), true, undefined, false],
  [sl('80'), true, 0, false],
  [sl(''), true, 90, false],
  [tp('80'), true, 90, false],
  [sl('5', { by: 'trailing' }), true, 90, false],
])(
  '%o of a position (long: %s) with liquidation price %s triggers too late: %s',
  (exit, isLong, liquidation, expected) => {
    // No `prices` are passed, so the liquidation price can't be ruled out as lying on the winning
    // side. A stop exactly at it counts as too late.
    expect(isStopPastLiquidation(exit, { isLong, liquidation })).toBe(expected);
  },
);

// The position of 2 coins is liquidated at 90.
test.each<[string, stops: Exit[], isWarning: boolean]>([
  ['one for all of it is in time', [sl('95'), sl('80')], false],
  [
    'parts in time close all of it',
    [sl('95', { quantity: '1.5' }), sl('92', { quantity: '0.5' }), sl('80')],
    false,
  ],
  ['a part is closed in time', [sl('95', { quantity: '1' }), sl('80')], true],
])('with a late stop-loss, %s: warns %s', (_, stops, expected) => {
  // The size is negative to show that its sign is ignored. A stop without a quantity counts for
  // the whole position, while 1.5 + 0.5 just reaches 2.
  expect(areStopsTooLate(stops, { isLong: true, liquidation: 90 }, '-2')).toBe(expected);
});

test('warns only about a stop-loss close to the liquidation price', () => {
  const position = positionOf(true, { liquidation: 90, minStopDistance: '0.01' });
  // 2 % above the liquidation price is 91.8.
  expect(['91.7', '91.9'].map((price) => isCloseToLiquidation(sl(price), position, '0.02'))).toEqual([
    true,
    false,
  ]);
});

test.each([
  [true, 110, '95'],
  [false, 90, '105'],
])(
  'ignores a liquidation price on the winning side, which a larger opposite position causes (long: %s)',
  (isLong, liquidation, value) => {
    const position = positionOf(isLong, { liquidation, minStopDistance: '0.01' });
    expect(exitProblemOf(sl(value), position)).toBeUndefined();
    // Without the exception both would be true: for the long position, 95 is below 110, and the
    // distance of 15 is less than 110 × 0.2 = 22.
    expect([
      isStopPastLiquidation(sl(value), position),
      isCloseToLiquidation(sl(value), position, '0.2'),
    ]).toEqual([false, false]);
  },
);
