/*
 * Renders an address at several font scales, and checks that its line breaks lose no character and
 * leave lines of equal length.
 */
import { render } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { WholeAddress } from './WholeAddress';

/**
 * 42 characters, which divide evenly into lines of 21, 14 or 7.
 */
const address = `0x${'0123456789'.repeat(4)}`;

test.each([1, 1.35, 2, 3])('all lines are as long, with letters %s times as large', (fontScale) => {
  // The component reads the font scale from the window dimensions, so mocking them simulates the
  // user's text size.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale });
  const shown = render(<WholeAddress address={address} />).container.textContent ?? '';
  expect(shown.replaceAll('\n', '')).toBe(address);
  const lengths = shown.split('\n').map((line) => line.length);
  expect(new Set(lengths).size).toBe(1);
  // A letter is up to 9.5 wide, and a line 208 on the smallest phones.
  expect(Math.max(...lengths) * 9.5 * fontScale).toBeLessThan(220);
});
