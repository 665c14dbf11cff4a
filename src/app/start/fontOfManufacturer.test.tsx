/*
 * Covers both halves of the font replacement: which manufacturers get a font, and how that font
 * combines with a text's own style.
 */
import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, test } from 'vitest';
import { fontOfManufacturer, withFont } from './fontOfManufacturer';

test('uses another font for some manufacturers, and keeps fonts set in styles', () => {
  expect([fontOfManufacturer('OnePlus'), fontOfManufacturer('Nokia')]).toEqual(['Slate', undefined]);
  // Slate is put before the text's own style, so it applies to the first text, while Serif
  // overrides it in the second.
  const Fitting = withFont(Text, 'Slate');
  render(
    <>
      <Fitting>plain</Fitting>
      <Fitting style={[{ fontFamily: 'Serif' }, { fontSize: 9 }]}>own</Fitting>
    </>,
  );
  const fontOf = (text: string) => getComputedStyle(screen.getByText(text)).fontFamily;
  expect([fontOf('plain'), fontOf('own')]).toEqual(['Slate', 'Serif']);
});
