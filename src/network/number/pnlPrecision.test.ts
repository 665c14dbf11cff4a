import { expect, test } from 'vitest';
import { getPnlPrecision } from './pnlPrecision';

// Four digits after the leading zeros, up to 12 decimals. 0 and amounts from 1 on have the passed number of decimals, here 2.
test.each([
  ['0.00123', 6],
  ['0.50', 4],
  ['1.5', 2],
  ['0', 2],
  ['-0.05', 5],
  ['0.0000000001', 12],
])('shows %s with %s decimals', (value, decimals) => {
  expect(getPnlPrecision(value, 2)).toBe(decimals);
});
