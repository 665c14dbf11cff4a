import { dateStyle } from '@/network/date/dateStyle';
import { formatNumber } from './formatNumber';
import { numberFormatOf } from './numberFormatOf';
import { type Numeric, type Rounding, SafeDecimal } from './SafeDecimal';

const round = (value: Numeric, precision?: number, rounding: Rounding = SafeDecimal.ROUND_DOWN) =>
  precision === undefined
    ? new SafeDecimal(value)
    : new SafeDecimal(value).toDecimalPlaces(precision, rounding);

const fixed = (value: Numeric, precision: number, rounding: Rounding = SafeDecimal.ROUND_DOWN) =>
  round(value, precision, rounding).toFixed(precision);

/** At most so many decimals, and no zeros at the end. */
const effectiveDecimal = (value: Numeric, precision?: number, rounding?: Rounding) =>
  round(value, precision, rounding).toFixed();

/** Rounding and plain texts of numbers. A mode that is not named cuts the surplus decimals off. */
export const NumberCommonUtils = {
  formatterDecimal: round,
  /** The same as a text, for forms and requests. What is missing stays empty: a price of 0 is another thing. */
  formatterDecimalToStr: (value: Numeric | null | undefined, precision?: number, rounding?: Rounding) =>
    value === null || value === undefined || value === '' ? '' : effectiveDecimal(value, precision, rounding),
  toFix: fixed,
  toDecimalPlaces: (value: Numeric, precision: number) => round(value, precision),
  effectiveDecimal,
  getFormatValueString: (value: Numeric, precision: number) => fixed(value, precision),
  /** All its decimals: a price of 0.0000000012 is one. */
  toNormalPrice: (value: Numeric) => effectiveDecimal(value),

  /**
   * A value that is times 100 already, as a percentage: with "+" before a gain, and without zeros at the end, if asked.
   * In the language in which dates are told.
   */
  toPercent: (value: Numeric, isSigned = false, isTrimmed = false, places = 2): string => {
    return formatNumber(round(value).div(100), dateStyle.read().lang, {
      style: 'percent',
      precision: places,
      rounding: 'half_up',
      sign: isSigned ? 'always' : 'auto',
      pad: !isTrimmed,
    });
  },

  /** A number of a clock, filled up with zeros. */
  complementDigit: (value: number, width: number) => String(value).padStart(width, '0'),

  /** 0 for what is no number, such as "None". */
  str2number: (text: string): number => {
    const value = Number(text);
    return Number.isFinite(value) ? value : 0;
  },

  getPrecision: (value: Numeric): number => new SafeDecimal(value).decimalPlaces(),

  /** A large amount in short: 1.2M. */
  toShortString: (locale: string, value: number) =>
    numberFormatOf(locale, { notation: 'compact', maximumFractionDigits: 2 }).format(value),
};
