import { localNumber } from '@/network/number/localNumber';
import { numberFormatOf } from '@/network/number/numberFormatOf';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { localeData } from './localeData';
import { withSubscriptZeros } from '@/network/number/withSubscriptZeros';
import { useLocale, useStr } from './translate';

const roundings = {
  up: SafeDecimal.ROUND_UP,
  down: SafeDecimal.ROUND_DOWN,
  ceil: SafeDecimal.ROUND_CEIL,
  floor: SafeDecimal.ROUND_FLOOR,
};

export interface NumOptions {
  /** So many decimals at most, or the value's own. */
  precision?: number | 'default';
  maximumFractionDigits?: number;
  rounding?: keyof typeof roundings;
  /** "always" writes "+" before a gain, "never" no sign at all; only a rate below 0 always says so. */
  sign?: 'auto' | 'always' | 'never';
  /** The value is a ratio: 0.001 is 0.1%. */
  style?: 'decimal' | 'percent';
  /** Keeps the zeros at the end, up to the precision. */
  pad?: boolean;
  /** 0.0000012 is 0.0₅12. */
  subscriptZeros?: boolean;
  /** 1.2M. */
  short?: boolean;
  grouping?: boolean;
  /** The unit behind the number. */
  coin?: string;
}

const parse = (value: Numeric | null | undefined) => {
  const number = new SafeDecimal(value ?? 0);
  return number.isFinite() ? number : new SafeDecimal(0);
};

const shortText = (value: SafeDecimal, locale: string, pad: boolean) =>
  numberFormatOf(locale, {
    notation: 'compact',
    minimumFractionDigits: pad ? 2 : 0,
    maximumFractionDigits: 2,
  }).format(value.toNumber());

/** A number as the language writes it. What is no number counts as 0. */
export const formatNumber = (value: Numeric | null | undefined, locale: string, options: NumOptions = {}) => {
  const { rounding = 'down', sign = 'auto', style, pad = false, grouping = true, coin } = options;
  const places = options.precision ?? options.maximumFractionDigits ?? 'default';
  const given = parse(value);
  const exact = style === 'percent' ? given.times(100) : given;
  const rounded = places === 'default' ? exact : exact.toDecimalPlaces(places, roundings[rounding]);
  const size = rounded.abs();
  const plain = pad && places !== 'default' ? size.toFixed(places) : size.toFixed();
  const text = options.short
    ? shortText(size, locale, pad)
    : localNumber(options.subscriptZeros ? withSubscriptZeros(plain) : plain, locale, grouping);
  const minus =
    rounded.isNegative() && !rounded.isZero() && (sign !== 'never' || style === 'percent') ? '-' : '';
  const plus = rounded.greaterThan(0) && sign === 'always' ? '+' : '';
  return minus + plus + text + (style === 'percent' ? '%' : '') + (coin ? ` ${coin}` : '');
};

/** A number in the current language, for code outside views: ten decimals of a large one, ten digits of a small one. */
export const $stn = (value: number | string, options: Intl.NumberFormatOptions = {}): string => {
  const number = Number(value) || 0;
  const digits = Math.abs(number) > 1 ? { maximumFractionDigits: 10 } : { maximumSignificantDigits: 10 };
  const { locale } = localeData.read();
  return numberFormatOf(locale, { ...digits, ...options }).format(number);
};

/** The texts and numbers of the current language, for views. */
export const useTranslators = () => {
  const $st = useStr();
  const locale = useLocale();
  return {
    $st,
    $num: (value: Numeric | null | undefined, options?: NumOptions) => formatNumber(value, locale, options),
    locale,
  };
};

/** @public */
export const useTranslatorsWithoutNum = () => ({ $st: useStr() });

/**
 * A number with so many decimals at most.
 *
 * @public
 */
export const useStn = () => {
  const locale = useLocale();
  return (value: Numeric | null | undefined, decimals?: number) =>
    formatNumber(value, locale, { precision: decimals ?? 'default' });
};
