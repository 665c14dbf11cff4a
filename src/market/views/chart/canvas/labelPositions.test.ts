import { expect, test } from 'vitest';
import { labelPositionsOf, linesWithoutLabels, partlyHiddenAxisLabels } from './labelPositions';

const none = undefined;
// Positions are the centres of labels, which are 18 pixels high, in a chart of 100 pixels.
test.each([
  ['shows the last of overlapping labels', [20, 30, 60], [], [none, 30, 60]],
  ['ignores hidden labels when looking for space', [20, 35, 40], [], [20, none, 40]],
  ['keeps occupied positions free', [20, 60], [62], [20, none]],
  ['moves labels at the edge into the chart', [2, 97], [], [9, 91]],
  ['hides labels of lines outside the chart', [-1, 101], [], [none, none]],
])('%s', (_name, heights, occupiedPositions, positions) => {
  expect(
    labelPositionsOf(heights, { size: 18, height: 100, isUnlabelled: () => false, occupiedPositions }),
  ).toEqual(positions);
});

test('of a grid bot, only the orders next to the price have labels, while manual orders always have them', () => {
  const grid = Array.from({ length: 20 }, (_, i) => ({ price: i, tag: '', color: '', isOfBot: true }));
  const unlabelled = linesWithoutLabels([...grid, { price: 99, tag: '', color: '' }], 9.4);
  // Three orders of the bot on each side of the price, and the manual one.
  expect([...Array(21).keys()].filter((index) => !unlabelled.has(index))).toEqual([7, 8, 9, 10, 11, 12, 20]);
  expect(labelPositionsOf([50, 55], { size: 18, height: 100, isUnlabelled: (i) => i === 1 })).toEqual([
    50,
    undefined,
  ]);
});

test('covers the rest of axis labels that a tag partly hides, but not the latest price', () => {
  const coveredAreas = partlyHiddenAxisLabels([20, 50, 80, 140], {
    tags: [30, 90],
    keptTags: [69, 130],
    size: 18,
  });
  // Labels reach 6 pixels above and below their position, and tags 9. Nothing overlaps the label at 50. The latest price hides
  // the top of the last two labels.
  expect(coveredAreas).toEqual([
    { top: 14, height: 12 },
    { top: 78, height: 8 },
    { top: 139, height: 7 },
  ]);
});
