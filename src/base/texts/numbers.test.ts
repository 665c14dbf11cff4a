import { expect, test } from 'vitest';
import { $stn } from './numbers';

// Ten decimals, or ten digits for values below 1. The tenth is a 0 here, and left out.
test.each([
  [2.123456789012, '2.123456789'],
  [-2.123456789012, '-2.123456789'],
  [0.000123456789012345, '0.000123456789'],
  ['0', '0'],
  ['NaN', '--'],
])('shortens %s to %s', (value, text) => expect($stn(value)).toBe(text));
