/*
 * Checks the helpers that format numbers, dates and colours, the comparison of a price with its
 * predecessor, and components that colour, shrink or announce a text. Plain functions are called
 * directly, hooks run through `renderHook`, and components are rendered and judged by their inline
 * styles or attributes. Two tests depend on more than that: the one for shrinking replaces the
 * browser's width getters and `ResizeObserver`, and the one for announcements waits in real time.
 */
import { render, renderHook, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { themeSlice } from '@/base/theme/themeSlice';
import { momentDateFormatYearMinutes } from '@/component/spare/momentDate';
import {
  returnByTheme,
  StyleUtils,
  transparentColor,
  padNumber,
  toFullWidthDigits,
  getVolatileTextStyle,
} from '@/component/spare/texts';
import { ErrorText } from './ErrorText';
import { getDecimalSeparator, toNonExponential, useNumberFormatter } from './numberTexts';
import { ShrinkingText } from './ShrinkingText';
import { usePriceChange } from './usePriceChange';
import { VolatileText } from './VolatileText';

// The number of decimals is the count of digits after the point minus the exponent: 1.23e-10 needs
// 2 + 10 = 12. For "1.5e3" that is 1 − 3 = −2, which is raised to 0 because `toFixed` throws for
// negative counts. From 1e21 on, `toFixed` itself writes an exponent.
test.each<[number | string, string]>([
  [1.5e-7, '0.00000015'],
  [-1.5e-7, '-0.00000015'],
  [1e-7, '0.0000001'],
  [1.23e-10, '0.000000000123'],
  [123.45, '123.45'],
  ['1.5e3', '1500'],
  // Only small numbers are converted.
  [1e21, '1e+21'],
])('%s is written as %s', (value, text) => {
  expect(toNonExponential(value)).toBe(text);
});

test('numbers are formatted for the language, with every decimal', () => {
  const { result } = renderHook(useNumberFormatter);
  // The arrow function passes on the value alone. `map` would otherwise hand the index to the
  // formatter as its options.
  expect([1_234_567.891, -0.5, 1e-7].map((value) => result.current(value))).toEqual([
    '1,234,567.891',
    '-0.5',
    '0.0000001',
  ]);
  // The function stands for a formatter that writes 0.1 with a comma.
  expect(getDecimalSeparator(() => '0,1')).toBe(',');
});

test('formats digits, dates and colours', () => {
  // 0 counts as a missing text.
  expect([toFullWidthDigits('1,234.5'), toFullWidthDigits(0)]).toEqual(['１,２３４.５', '']);
  // `NaN` stands for a number that isn't known, so it becomes dashes and not "NaN".
  expect([7, 10, Number.NaN].map(padNumber)).toEqual(['07', '10', '--']);
  // 0 counts as a missing time, not as the start of 1970.
  expect(momentDateFormatYearMinutes(0)).toBe('--');
  // Months are counted from 0, so the second argument means January.
  expect(momentDateFormatYearMinutes(new Date(2026, 0, 2, 3, 4))).toBe('2026/01/02 03:04');
  // Each digit of a short colour is doubled: "0A0" becomes 00, AA and 00, which is 0, 170 and 0.
  expect([StyleUtils.hex2rgba('#0A0', 1), StyleUtils.hex2rgba('#FF7028', 0.9)]).toEqual([
    'rgba(0, 170, 0, 1)',
    'rgba(255, 112, 40, 0.9)',
  ]);
  // 0.5 × 255 is 127.5, rounded down to 127, which is 7f in hexadecimal.
  expect(transparentColor('#FF7028', 0.5)).toBe('#FF70287f');
  // The value for the dark theme comes first.
  expect([true, false].map((isDark) => returnByTheme({ isDark }, [1, 2]))).toEqual([1, 2]);
});

test('a price is compared with the previous one', () => {
  const { result, rerender } = renderHook((price?: number) => usePriceChange(price));
  // The hook sets its state while rendering, so React renders it again at once and
  // `result.current` already holds the new prices.
  const changeAfter = (price?: number) => {
    rerender(price);
    return result.current;
  };
  // The first render had no price, so 10 is compared with the initial 0.
  expect(changeAfter(10)).toEqual({ isPriceUp: true, lastPrice: 0, currentPrice: 10 });
  expect(changeAfter(9)).toEqual({ isPriceUp: false, lastPrice: 10, currentPrice: 9 });
  // A missing price leaves the result as it was but is remembered as the last input. Only
  // therefore does the 9 that follows count as new. Passed twice in a row, it would change
  // nothing.
  expect(changeAfter(undefined)).toEqual({ isPriceUp: false, lastPrice: 10, currentPrice: 9 });
  // An unchanged price counts as a rise.
  expect(changeAfter(9)).toEqual({ isPriceUp: true, lastPrice: 9, currentPrice: 9 });
});

test("a value that isn't a number has a neutral colour in `VolatileText`, but `getVolatileTextStyle` returns that of a rise", () => {
  const theme = themeSlice.read();
  render(<VolatileText value="none" />);
  const neutralColor = screen.getByText('none').style.color;
  // Makes the comparison below meaningful: if no colour were set here, any colour would differ
  // from it.
  expect(neutralColor).not.toBe('');
  render(<VolatileText value={0} />);
  expect(screen.getByText('0').style.color).not.toBe(neutralColor);
  expect(getVolatileTextStyle('none', theme)).toEqual({ color: theme.increase });
  // The last argument turns the colour off.
  expect(getVolatileTextStyle(1, theme, false)).toBeUndefined();
});

test.each([
  [120, ''],
  // One pixel stays free: 40 ÷ 80.
  [41, '0.5'],
])('a number 80 wide is scaled to fit a width of %s', (width, scale) => {
  // The getters are replaced on the prototype, so all HTML elements report these widths. At 120
  // the text fits and no scale is set, hence the empty string.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(width);
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(80);
  // A browser reports widths as soon as they are known. The test environment has no layout.
  class FakeResizeObserver {
    constructor(private notify: (changes: { target: Element }[]) => void) {}
    /**
     * Reports within the call, so the scale is in place by the time `render` returns.
     */
    observe = (target: Element) => this.notify([{ target }]);
    unobserve = () => {};
  }
  vi.stubGlobal('ResizeObserver', FakeResizeObserver);
  render(<ShrinkingText>$1,500.00</ShrinkingText>);
  expect(screen.getByText('$1,500.00').style.scale).toBe(scale);
});

test('an error with a live price is announced once, and again when the error changes', async () => {
  // `about` identifies the error. "off" means that screen readers don't announce further changes of the text.
  const view = (about: string, price: number) => (
    <ErrorText about={about}>{`Must be above ${price}`}</ErrorText>
  );
  const { rerender } = render(view('low', 100));
  const politeness = () => screen.getByRole('alert').getAttribute('aria-live');
  expect(politeness()).toBe('polite');
  // The change to "off" comes after a delay, so the check is repeated until it holds.
  await expect.poll(politeness).toBe('off');
  rerender(view('low', 101));
  // Only the price in the text differs here. `about` is still "low", so nothing is announced
  // again.
  expect(politeness()).toBe('off');
  rerender(view('late', 101));
  expect(politeness()).toBe('polite');
});
