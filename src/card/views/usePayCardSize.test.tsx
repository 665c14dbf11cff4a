import { renderHook } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { usePayCardSize } from './usePayCardSize';

const sizesAt = (width: number) => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width, height: 800, scale: 1, fontScale: 1 });
  return renderHook(usePayCardSize).result.current;
};

test('a card has its design size at 375 points, and grows with the screen up to a maximum', () => {
  const { card_width, card_height, carousel_padding_horizontal, carousel_height, ...otherSizes } =
    sizesAt(375);
  // The width and height of the design, and the rest of the screen: 375 − 287.
  expect([card_width, card_height, carousel_padding_horizontal]).toEqual([287, 180, 88]);
  // The carousel has the proportions of a card: 375 × 180 / 287.
  expect(carousel_height).toBeCloseTo(235.19, 2);
  // Half of 235.19 − 180.
  expect(otherSizes.carousel_padding_vertical).toBeCloseTo(27.6, 2);
  const wide = sizesAt(1000);
  expect(wide.card_width).toBeLessThan(400);
  expect(wide.card_width + wide.carousel_padding_horizontal).toBe(1000);
});
