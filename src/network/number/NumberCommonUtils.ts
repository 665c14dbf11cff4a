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

/** Returns at most `precision` decimals, without trailing zeros. */
const effectiveDecimal = (value: Numeric, precision?: number, rounding?: Rounding) =>
  round(value, precision, rounding).toFixed();

/**
 * Rounds numbers and converts them to plain text. The default rounding mode truncates. Some functions do the same under two names:
 * `formatterDecimal` and `toDecimalPlaces`, or `toFix` and `getFormatValueString`. Prefer the first ones.
 */
export const NumberCommonUtils = {
  /** Returns a number for further calculations, with at most `precision` decimals. */
  formatterDecimal: round,
  /** As text, for forms and requests. Missing values stay empty, as 0 would be a valid price. */
  formatterDecimalToStr: (value: Numeric | null | undefined, precision?: number, rounding?: Rounding) =>
    value === null || value === undefined || value === '' ? '' : effectiveDecimal(value, precision, rounding),
  /** As text with exactly `precision` decimals. */
  toFix: fixed,
  /** Same as `formatterDecimal`, but always truncates. */
  toDecimalPlaces: (value: Numeric, precision: number) => round(value, precision),
  effectiveDecimal,
  /** Same as `toFix`, but always truncates. */
  getFormatValueString: (value: Numeric, precision: number) => fixed(value, precision),
  /** Returns all decimals, also of prices such as 0.0000000012. */
  toNormalPrice: (value: Numeric) => effectiveDecimal(value),

  /** Formats a value in percent (12.5 is 12.50%) in the app's language. Rounds half up. `isTrimmed` omits trailing zeros. */
  toPercent: (value: Numeric, isSigned = false, isTrimmed = false, places = 2): string => {
    return formatNumber(round(value).div(100), dateStyle.read().lang, {
      style: 'percent',
      precision: places,
      rounding: 'half_up',
      sign: isSigned ? 'always' : 'auto',
      pad: !isTrimmed,
    });
  },

  /** Pads a number with zeros: "07". */
  complementDigit: (value: number, width: number) => String(value).padStart(width, '0'),

  /** Returns 0 for invalid texts such as "None". */
  str2number: (text: string): number => {
    const value = Number(text);
    return Number.isFinite(value) ? value : 0;
  },

  getPrecision: (value: Numeric): number => new SafeDecimal(value).decimalPlaces(),

  /** Abbreviates a large amount: 1.2M. */
  toShortString: (locale: string, value: number) =>
    numberFormatOf(locale, { notation: 'compact', maximumFractionDigits: 2 }).format(value),
};
