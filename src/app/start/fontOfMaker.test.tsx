/*
 * Checks the lookup of a typeface by maker, and then the typeface that texts wrapped by withFont
 * end up with.
 */
import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, test } from 'vitest';
import { fontOfMaker, withFont } from './fontOfMaker';

test('some makers need another typeface, and texts with one of their own keep it', () => {
  expect([fontOfMaker('OnePlus'), fontOfMaker('Nokia')]).toEqual(['Slate', undefined]);
  const Fitting = withFont(Text, 'Slate');
  render(
    <>
      <Fitting>plain</Fitting>
      <Fitting style={[{ fontFamily: 'Serif' }, { fontSize: 9 }]}>own</Fitting>
    </>,
  );
  // Reads the computed style, as withFont passes on an array in which a later fontFamily wins:
  // Serif over Slate.
  const fontOf = (text: string) => getComputedStyle(screen.getByText(text)).fontFamily;
  expect([fontOf('plain'), fontOf('own')]).toEqual(['Slate', 'Serif']);
});
