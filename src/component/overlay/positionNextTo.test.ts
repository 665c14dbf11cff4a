import { expect, test } from 'vitest';
import { positionNextTo } from './positionNextTo';

const limits = { top: 40, bottom: 760, width: 360 };

// A menu of 140 × 200 pixels next to an element, which is given as left, top, width and height. It keeps 8 pixels to the sides.
test.each([
  ['opens below the pressed element', [130, 300, 100, 32], 'below', { left: 110, top: 332 }],
  ['opens above it near the bottom of the screen', [130, 700, 100, 32], 'below', { left: 110, top: 500 }],
  ['opens above it on request', [130, 300, 100, 32], 'above', { left: 110, top: 100 }],
  [
    'opens below it near the top, even if above was requested',
    [130, 100, 100, 32],
    'above',
    { left: 110, top: 132 },
  ],
  ['stays on the screen at the left edge', [0, 300, 44, 44], 'below', { left: 8, top: 344 }],
  ['stays on the screen at the right edge', [316, 300, 44, 44], 'below', { left: 212, top: 344 }],
] as const)('a menu %s', (_, frame, side, expected) => {
  expect(positionNextTo(frame, { width: 140, height: 200 }, limits, side)).toEqual(expected);
});
