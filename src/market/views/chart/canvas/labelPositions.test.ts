import { expect, test } from 'vitest';
import { linesWithoutLabels, partlyHiddenAxisLabels, positionsWithoutOverlap } from './labelPositions';

const none = undefined;
// Positions are the centres of labels, which are 18 pixels high, in a chart of 100 pixels.
test.each([
  ['shows the last of overlapping labels', [20, 30, 60], [], [none, 30, 60]],
  ['ignores hidden labels when looking for space', [20, 35, 40], [], [20, none, 40]],
  ['keeps occupied positions free', [20, 60], [62], [20, none]],
  ['moves labels at the edge into the chart', [2, 97], [], [9, 91]],
  ['hides labels of lines outside the chart', [-1, 101], [], [none, none]],
])('%s', (_name, heights, occupiedPositions, positions) => {
  expect(positionsWithoutOverlap(heights, { size: 18, height: 100, occupiedPositions })).toEqual(positions);
});

test('of a grid bot, only the orders next to the price have labels, while manual orders always have them', () => {
  const grid = Array.from({ length: 20 }, (_, i) => ({ price: i, tag: '', color: '', isOfBot: true }));
  const unlabelled = linesWithoutLabels([...grid, { price: 99, tag: '', color: '' }], 9.4);
  // Three orders of the bot on each side of the price, and the manual one.
  expect([...Array(21).keys()].filter((index) => !unlabelled.has(index))).toEqual([7, 8, 9, 10, 11, 12, 20]);
  expect(positionsWithoutOverlap([50, 55], { size: 18, height: 100, omittedLines: new Set([1]) })).toEqual([
    50,
    undefined,
  ]);
});

test('covers the rest of axis labels that a tag partly hides, but not the tags of the chart library', () => {
  const coveredAreas = partlyHiddenAxisLabels([20, 50, 80, 140], {
    lineTags: [30, 90],
    libraryTags: [69, 130],
    size: 18,
  });
  // Labels reach 6 pixels above and below their position, and tags 9.
  expect(coveredAreas).toEqual([
    // The whole label at 20, from 14 to 26. Nothing overlaps the next one, at 50.
    { top: 14, height: 12 },
    // The label at 80 reaches from 74 to 86, but the library's tag at 69 ends at 78.
    { top: 78, height: 8 },
    // The label at 140 reaches from 134 to 146, but the library's tag at 130 ends at 139.
    { top: 139, height: 7 },
  ]);
});
