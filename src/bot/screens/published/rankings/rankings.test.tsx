/*
 * Covers the conversion of leverage labels, and the change from medals to numbers in
 * `RankItemIndex`.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { convertLeverageToLS } from './BotTags';
import { RankItemIndex } from './RankItemIndex';

// The server marks long positions with P, and short ones with M.
test.each([
  ['5P', '5L'],
  ['BTC 3M', 'BTC 3S'],
  ['5X', '5X'],
  ['P5', 'P5'],
  ['', ''],
])('converts the leverage %j to %j', (label, text) => {
  expect(convertLeverageToLS(label)).toBe(text);
});

test('shows medals for the first three places, with accessible numbers', () => {
  // Index 2 is the last with a medal and index 3 the first with a number, which covers both sides
  // of the limit.
  render([0, 2, 3].map((index) => <RankItemIndex key={index} index={index} />));
  const medals = screen.getAllByRole('img');
  expect(medals.map(({ textContent }) => textContent)).toEqual(['', '', '4']);
  expect(medals.map((medal) => medal.getAttribute('aria-label'))).toEqual(['1', '3', '4']);
});
