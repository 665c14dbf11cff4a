import type { FormatDateParams } from 'klinecharts';
import { expect, test } from 'vitest';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { defaultIndicatorSetting } from '@/market/chart/indicators/indicatorSetting';
import { genFullFormatTemplateMap } from '@/network/date/formats';
import { brandSizeFor } from './brand/brandSize';
import { chartFormatters } from './canvas/chartFormatters';
import type { KlineSetup } from './canvas/chartMessages';
import { planIndicators } from './planIndicators';

test.each([
  // The full width is 249. On Android, the centered logo avoids the price axis: 360 − 2 × 60, minus a margin of 16.
  [360, 60, true, 224],
  [360, 60, false, 249],
  [400, 60, true, 249],
  // The width of the window is still unknown.
  [0, 60, true, 249],
])(
  'with a window of %d and an axis of %d, Android %s, the brand has a width of %d',
  (window, axis, isAndroid, width) => {
    const size = brandSizeFor(window, axis, isAndroid);
    expect(size.width).toBe(width);
    expect(size.height / size.width).toBeCloseTo(48 / 249);
  },
);

test('returns the enabled lines with their colours, and leaves out unsupported indicators', () => {
  const custom = (indicator: Indicator, values: number[], disables: boolean[] = []) => ({
    indicator,
    values,
    disables,
    colors: ['#1', '#2', '#3'],
  });
  const plan = planIndicators({
    ...defaultIndicatorSetting,
    customs: [
      // 5 belongs to a disabled line, and 0 to an unused one. Without a used line, as for the RSI, the indicator is left out.
      custom(Indicator.ma, [5, 10, 0], [true]),
      custom(Indicator.rsi, [0, 0, 0]),
      custom(Indicator.stochRsi, [14, 3, 3, 0, 0]),
    ],
    showMains: [Indicator.ma, Indicator.none],
    // The chart doesn't support BRAR.
    showSubs: [Indicator.rsi, Indicator.brar, Indicator.stochRsi],
  });
  expect(plan).toEqual([
    { type: 'MA', isMain: true, params: [10], colors: ['#2'] },
    { type: 'STOCH_RSI', isMain: false, params: [14, 3, 3], colors: ['#1', '#2', '#3'] },
  ]);
});

test('formats times and prices inside the web view like the app does', () => {
  const templates = genFullFormatTemplateMap({ YEAR_DAY: 'DD.MM.YYYY' });
  const textsWith = (precision?: number) =>
    chartFormatters({
      precision,
      interval: '1d',
      locale: 'de',
      dateStyle: { lang: 'de', chosen: {}, templates },
      clockLead: 0,
    } as KlineSetup);
  const { formatter, thousandsSeparator } = textsWith(2);
  const timestamp = Date.UTC(2026, 0, 31);
  expect(formatter.formatDate({ timestamp, type: 'xAxis' } as FormatDateParams)).toBe('31.01.2026');
  expect(thousandsSeparator.format('1234.50')).toBe('1.234,50');
  // Without a precision, trailing zeros are removed.
  expect(textsWith().thousandsSeparator.format('68800.50000000')).toBe('68.800,5');
});
