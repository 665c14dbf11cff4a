import { render } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { FullAddress } from './FullAddress';

const address = `0x${'0123456789'.repeat(4)}`;

test.each([1, 1.35, 2, 3])(
  'breaks lines between groups to fit small phones at font scale %s',
  (fontScale) => {
    vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale });
    const displayedText = render(<FullAddress address={address} />).container.textContent ?? '';
    expect(displayedText.replaceAll(/\s/g, '')).toBe(address);
    expect(displayedText.split(/\s/).every((group) => /^(0x)?\d{4}$/.test(group))).toBe(true);
    // A digit is about 8 wide, a space 4, and a line 208 on the smallest phones. The mocked width has no effect.
    const widths = displayedText.split('\n').map((line) => {
      const blanks = line.split(' ').length - 1;
      return ((line.length - blanks) * 8 + blanks * 4) * fontScale;
    });
    expect(Math.max(...widths)).toBeLessThan(208);
  },
);
