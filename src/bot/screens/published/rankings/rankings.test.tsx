import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { convertLeverageToLS } from './BotTags';
import { RankItemIndex } from './RankItemIndex';

test.each([
  ['5P', '5L'],
  ['BTC 3M', 'BTC 3S'],
  ['5X', '5X'],
  ['P5', 'P5'],
  ['', ''],
])('the leverage %j reads %j', (label, text) => {
  expect(convertLeverageToLS(label)).toBe(text);
});

test('a place is told by its number, on a medal as well', () => {
  render([0, 2, 3].map((index) => <RankItemIndex key={index} index={index} />));
  expect(screen.getAllByRole('img').map(({ textContent }) => textContent)).toEqual(['1', '3', '4']);
});
