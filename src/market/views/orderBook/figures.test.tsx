/*
 * Checks how order book figures are shortened and written, and how wide the bar behind them is
 * drawn.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { OrderBookLabel, ShortFormatLabel } from '@/market/views/spare/OrderBookLabel';
import { PoppleView } from './PoppleView';
import { shortFormatValue } from './shortFormatValue';

// Just below a unit's minimum, the smaller unit stays in use: 99,999,999 is 9999.9999万, cut to
// 9999.99万, where rounding would give 10000万. Japanese falls back to K.
test.each([
  ['en', 1_234_567, '1.23M'],
  // Digits are cut off, not rounded.
  ['en', 999.99, '999'],
  ['en', 1000, '1K'],
  ['en', 1999.999, '1.99K'],
  ['zh-CN', 123_456_789, '1.23亿'],
  ['zh-CN', 99_999_999, '9999.99万'],
  ['ja', 5000, '5K'],
  // Negative numbers are not shortened.
  ['en', -5_000_000, '-5000000'],
  ['en', 'abc', '0'],
  ['en', Number.NaN, '0'],
])('formats in %s: %s as %s', (locale, value, text) => {
  expect(shortFormatValue({ value, locale })).toBe(text);
});

// The element `<b>--</b>` is neither a text nor a number, and must appear unchanged.
test('renders formatted labels and a bar', () => {
  const num = (value: unknown, { precision }: { precision: number }) => Number(value).toFixed(precision);
  const { container } = render(
    <PoppleView scale={0.456}>
      <OrderBookLabel precision={1} $num={num}>
        {-12.34}
      </OrderBookLabel>
      <ShortFormatLabel precision={2}>{1234.567}</ShortFormatLabel>
      <ShortFormatLabel precision={2}>
        <b>--</b>
      </ShortFormatLabel>
    </PoppleView>,
  );
  // `OrderBookLabel` uses full-width digits.
  expect(screen.getByText('-１２.３')).toBeDefined();
  // `ShortFormatLabel` only omits thousands separators and further decimals.
  expect(screen.getByText('1234.56')).toBeDefined();
  expect(screen.getByText('--')).toBeDefined();
  // 0.456 × 100 = 45.6, which the bar rounds to a whole percentage.
  expect(container.querySelector('[style*="width: 46%"]')).not.toBeNull();
});
