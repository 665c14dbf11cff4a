/*
 * Renders profits and compares the resulting text colors with each other, not with fixed values of
 * the theme.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { ColoredProfit } from './ColoredProfit';

test('only gains and losses are colored, not 0 and unknown profits', () => {
  const colorOf = (value: string) => {
    render(<ColoredProfit value={value}>{`Profit ${value}`}</ColoredProfit>);
    return screen.getByText(`Profit ${value}`).style.color;
  };
  const neutralColor = colorOf('NaN');
  expect(colorOf('0.00')).toBe(neutralColor);
  // A set drops duplicates, so 3 means that neutral, gain and loss all differ.
  expect(new Set([neutralColor, colorOf('1'), colorOf('-1')]).size).toBe(3);
});
