import { expect, test } from 'vitest';
import { leftToRight, withSign } from './isRTL';

// Outside of the isolated part, the sign would move to the other side of the number.
test.each([
  ['en', '5 USDT', '-5 USDT'],
  ['ar', '5 USDT', '\u2066-5 USDT\u2069'],
  ['ar', '3.5 مليون', '\u2067\u2066-3.5\u2069 مليون\u2069'],
])('in %s, puts a sign directly before "%s"', (locale, figure, signed) =>
  expect(withSign('-', leftToRight(figure, locale))).toBe(signed),
);
