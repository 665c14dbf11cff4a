import { dateStyle } from '@/network/date/dateStyle';
import { formatNumber } from './formatNumber';
import { numberFormatOf } from './numberFormatOf';
import { type Numeric, type Rounding, SafeDecimal } from './SafeDecimal';

const round = (
  value: Numeric,
  precision?: number,
  rounding: Rounding = SafeDecimal.ROUND_DOWN,
): SafeDecimal =>
  precision === undefined
    ? new SafeDecimal(value)
    : new SafeDecimal(value).toDecimalPlaces(precision, rounding);

/** Text with exactly `precision` decimals: "12.50". */
const toPaddedText = (value: Numeric, precision: number, rounding?: Rounding): string =>
  round(value, precision, rounding).toFixed(precision);

/** Text with at most `precision` decimals, without trailing zeros: "12.5". */
const toTrimmedText = (value: Numeric, precision?: number, rounding?: Rounding): string =>
  round(value, precision, rounding).toFixed();

/** Rounds numbers and converts them to text. The default rounding mode truncates. */
export const NumberCommonUtils = {
  // Numbers for further calculations:
  formatterDecimal: round,
  toDecimalPlaces: (value: Numeric, precision: number) => round(value, precision),

  // Texts:
  toFix: toPaddedText,
  getFormatValueString: (value: Numeric, precision: number) => toPaddedText(value, precision),
  effectiveDecimal: toTrimmedText,
  toNormalPrice: (value: Numeric) => toTrimmedText(value),
  /** For forms and requests. Missing values stay empty, as 0 would be a valid price. */
  formatterDecimalToStr: (value: Numeric | null | undefined, precision?: number, rounding?: Rounding) =>
    value === null || value === undefined || value === '' ? '' : toTrimmedText(value, precision, rounding),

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
