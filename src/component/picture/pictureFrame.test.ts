/*
 * Checks which part of a picture `pictureFrame` keeps and at what size, with and without cropping.
 */
import { expect, test } from 'vitest';
import { pictureFrame } from './pictureFrame';

const square = { cropping: true, compressImageMaxWidth: 512, compressImageMaxHeight: 512 };

// The wide one loses 4000 - 3000 = 1000 pixels in width, half on each side, so its part starts at
// 500.
test.each([
  [
    'a wide one is cut to its middle',
    { width: 4000, height: 3000 },
    square,
    [500, 0, 3000, 3000],
    [512, 512],
  ],
  ['a small one is not made larger', { width: 100, height: 200 }, square, [0, 50, 100, 100], [100, 100]],
  [
    'a whole one keeps its shape',
    { width: 4000, height: 3000 },
    { compressImageMaxWidth: 1000 },
    [0, 0, 4000, 3000],
    [1000, 750],
  ],
])('%s', (_, picture, options, part, size) => {
  const frame = pictureFrame(picture, options);
  // `Object.values` follows the order in which properties were created, so the expected arrays
  // rely on it too.
  expect([Object.values(frame.part), Object.values(frame.size)]).toEqual([part, size]);
});
