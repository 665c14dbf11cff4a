/*
 * Checks haveRoom with labels needing 18 pixels, including that a label without room, 25 beside
 * 30, doesn't block the one at 10.
 */
import { expect, test } from 'vitest';
import { haveRoom } from './haveRoom';

test.each([
  ['the one on top is read', [10, 20, 60], [], [false, true, true]],
  ['one that is covered takes no room from others', [10, 25, 30], [], [true, false, true]],
  ['a place that is taken stays free', [10, 60], [62], [true, false]],
])('of labels that cover each other, %s', (_name, heights, taken, readable) => {
  expect(haveRoom(heights, 18, taken)).toEqual(readable);
});
