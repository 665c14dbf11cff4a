import { $st } from '@/base/texts/translate';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Option {
  title: string;
  value: string;
}

const percentOption = (value: string): Option => ({
  title: `${new SafeDecimal(value).times(100).toFixed()}%`,
  value,
});

export const getThresholdRatioItems = (): Option[] =>
  ['0.0025', '0.005', '0.0075', '0.01', '0.02', '0.03', '0.04', '0.05'].map(percentOption);

export const getMomentumThresholdRorItems = (): Option[] =>
  ['0.01', '0.03', '0.05', '0.1', '0.15', '0.2', '0.25', '0.3'].map(percentOption);

const [minute, hour, day] = [60, 3600, 86_400];

/** In seconds. */
export const getMomentumPeriodItems = (): Option[] => [
  { title: `15${$st('strateg_Min')}`, value: String(15 * minute) },
  ...[1, 4, 6, 8, 12].map((count) => ({
    title: `${count}${$st('strateg_Hour')}`,
    value: String(count * hour),
  })),
  ...[1, 7].map((count) => ({
    title: `${count}${$st('grid_order_lasting_day')}`,
    value: String(count * day),
  })),
];

/** A percentage as it is typed: with its sign, and with the point that the next digit will follow. */
export const displayAddSign = (value: string, precision = 1): string => {
  const exact = new SafeDecimal(value);
  if (exact.isZero()) return value;
  const written = NumberCommonUtils.effectiveDecimal(exact, precision);
  return `${exact.greaterThan(0) ? '+' : ''}${written}${value.endsWith('.') ? '.' : ''}`;
};

/** Whether a text is a number, or can still become one. */
export const isValidNumber = (value: unknown): boolean =>
  typeof value === 'number' || (typeof value === 'string' && value !== '' && /^[+-]?\d*\.?\d*$/.test(value));

/** Of a coupon that takes so many percent off: the part that is still paid. */
export const getDiscountRatio = (discount: number) => new SafeDecimal(100).minus(discount).div(100);

/** Chinese names the tenths that are still paid, all others the percentage that is taken off. */
export const shouldConvertDiscountByLocale = (locale: string) => locale === 'zh-CN' || locale === 'zh-TW';

export const getDiscountDisplay = (discount: number, locale: string): string =>
  shouldConvertDiscountByLocale(locale) ? getDiscountRatio(discount).times(10).toFixed() : String(discount);
