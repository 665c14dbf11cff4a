import { expect, test } from 'vitest';
import { $stn } from './numbers';

test.each([
  [2.123456789012, '2.123456789'],
  [-2.123456789012, '-2.123456789'],
  [0.000123456789012345, '0.000123456789'],
  ['0', '0'],
  ['NaN', '--'],
])('shortens %s to %s', (value, text) => expect($stn(value)).toBe(text));
