/*
 * Checks where the words of lines stand, which orders of a grid stay quiet, and which parts of
 * axis figures get covered. Boxes are 18 pixels high, so a line at 2 has its words at 9, and one
 * at 97 at 91.
 */
import { expect, test } from 'vitest';
import { placesOf, quietLines, restsOfFigures } from './linePlaces';

const none = undefined;
test.each([
  ['the last one is read', [20, 30, 60], [], [none, 30, 60]],
  ['one that is covered takes no room from others', [20, 35, 40], [], [20, none, 40]],
  ['a place that is taken stays free', [20, 60], [62], [20, none]],
  ['one at an edge is read whole', [2, 97], [], [9, 91]],
  ['one whose line is out of sight says nothing', [-1, 101], [], [none, none]],
])('of lines with words, %s', (_name, heights, taken, places) => {
  expect(placesOf(heights, { size: 18, height: 100, isQuiet: () => false, taken })).toEqual(places);
});

// Around 9.4 the six nearest bot orders are 7 to 12. The one at index 20 is far away but lacks
// isOfBot, so it is never quiet.
test('of a grid only the orders next to the price speak, and those by hand always do', () => {
  const grid = Array.from({ length: 20 }, (_, i) => ({ price: i, tag: '', color: '', isOfBot: true }));
  const quiet = quietLines([...grid, { price: 99, tag: '', color: '' }], 9.4);
  expect([...Array(21).keys()].filter((place) => !quiet.has(place))).toEqual([7, 8, 9, 10, 11, 12, 20]);
  expect(placesOf([50, 55], { size: 18, height: 100, isQuiet: (i) => i === 1 })).toEqual([50, undefined]);
});

// The figure at 80 spans 74 to 86, and the latest price at 69 ends at 78, which leaves 8 pixels to
// cover.
test('a figure of the axis that a tag would half cover goes whole, but nothing of the latest price does', () => {
  const rests = restsOfFigures([20, 50, 80, 140], { tags: [30, 90], latest: [69, 130], size: 18 });
  expect(rests).toEqual([
    { top: 14, height: 12 },
    { top: 78, height: 8 },
    { top: 139, height: 7 },
  ]);
});
