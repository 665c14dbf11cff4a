import { expect, test } from 'vitest';
import { calculateCrop } from './calculateCrop';

const square = { cropping: true, compressImageMaxWidth: 512, compressImageMaxHeight: 512 };

// The expected part of the picture is given as x, y, width and height, followed by the size to which it is scaled.
test.each([
  [
    'crops a wide picture to its centre',
    { width: 4000, height: 3000 },
    square,
    [500, 0, 3000, 3000],
    [512, 512],
  ],
  ['does not enlarge a small picture', { width: 100, height: 200 }, square, [0, 50, 100, 100], [100, 100]],
  [
    'keeps the ratio without cropping',
    { width: 4000, height: 3000 },
    { compressImageMaxWidth: 1000 },
    [0, 0, 4000, 3000],
    [1000, 750],
  ],
])('%s', (_, picture, options, part, size) => {
  const frame = calculateCrop(picture, options);
  expect([Object.values(frame.part), Object.values(frame.size)]).toEqual([part, size]);
});
