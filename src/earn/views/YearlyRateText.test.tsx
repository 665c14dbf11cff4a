/*
 * Renders rates and compares their computed text colors, with the color of an undefined rate as
 * the reference.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { YearlyRateText } from './YearlyRateText';

test("unknown rates don't have the color of a gain", () => {
  const colorOf = (rate: number | undefined, text: string) => {
    const { unmount } = render(<YearlyRateText rate={rate} />);
    const { color } = getComputedStyle(screen.getByText(text));
    // Both unknown rates read "--", and `getByText` throws if two elements match.
    unmount();
    return color;
  };
  const neutralColor = colorOf(undefined, '--');
  expect(colorOf(Number.NaN, '--')).toBe(neutralColor);
  expect(colorOf(0.05, '5.00%')).not.toBe(neutralColor);
});
