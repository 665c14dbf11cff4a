import { isDollar } from '@/network/edition/dollarCoins';
import { leftToRight } from '@/platform/device/isRTL';
import { localNumber, percentSign } from './localNumber';
import { maxDecimalsOf } from './maxDecimals';
import { numberFormatOf } from './numberFormatOf';
import { type Numeric, type Rounding, SafeDecimal } from './SafeDecimal';
import { withSubscriptZeros } from './withSubscriptZeros';

const roundings = {
  up: SafeDecimal.ROUND_UP,
  down: SafeDecimal.ROUND_DOWN,
  ceil: SafeDecimal.ROUND_CEIL,
  floor: SafeDecimal.ROUND_FLOOR,
  half_up: SafeDecimal.ROUND_HALF_UP,
  half_ceil: SafeDecimal.ROUND_HALF_CEIL,
};

export interface NumOptions {
  /** Maximum number of decimals. "default" keeps those of the value. */
  precision?: number | 'default';
  /** Same as `precision`, which overrides it. Use `precision` in new code. */
  maximumFractionDigits?: number;
  /** Default: "down", towards 0. "up" is away from 0. */
  rounding?: keyof typeof roundings;
  /** "always" adds "+" to positive values. "never" omits the sign, except for negative percentages. */
  sign?: 'auto' | 'always' | 'never';
  /** "percent" expects a ratio: 0.001 is 0.1%. */
  style?: 'decimal' | 'percent';
  /**
   * Trailing zeros:
   * - `true` adds them up to the precision. Without a precision, the value keeps its decimals, up to eight unless it is tiny.
   * - `false` adds none.
   * - By default, only amounts in dollars get one, so that they have two decimals (12.50).
   */
  pad?: boolean;
  /** Writes 0.0000012 as 0.0₅12. A number sets the minimum count of zeros. */
  subscriptZeros?: boolean | number;
  /** Abbreviates with at most two decimals: 1.2M. */
  short?: boolean;
  /** Default: true, with thousands separators. */
  grouping?: boolean;
  /** Unit, written after the number. */
  coin?: string;
  /** Like `coin`, but not written, as the surrounding text names the unit. Dollars get two decimals (12.50). */
  of?: string;
}

/** A price with the decimals of its pair. If these are unknown, keeps those of the value. */
export const toPadded = (
  value: Numeric,
  places: number | undefined,
  rounding: Rounding = SafeDecimal.ROUND_HALF_UP,
): string => new SafeDecimal(value).toDecimalPlaces(places ?? maxDecimalsOf(value), rounding).toFixed(places);

const shortText = (value: number, locale: string, pad: NumOptions['pad']) => {
  const write = (notation: 'compact' | 'standard', decimals = 2) =>
    numberFormatOf(locale, {
      notation,
      minimumFractionDigits: pad ? decimals : 0,
      maximumFractionDigits: decimals,
    }).format(value);
  const text = write('compact');
  // Some languages abbreviate only from a million. Omit the decimals of thousands instead.
  const isInThousands = value >= 10_000 && value < 1_000_000;
  return isInThousands && text === write('standard') ? write('standard', 0) : text;
};

const withZeros = (text: string, from: NumOptions['subscriptZeros']) =>
  from ? withSubscriptZeros(text, from === true ? undefined : from) : text;

/** Writes 12.5 as 12.50. Whole numbers stay as they are. */
const withTwoDecimals = (plain: string) => (/\.\d$/.test(plain) ? `${plain}0` : plain);

/** Removes the rounding error of calculated numbers, which would change the last digit: 67196.87999999999 is 67196.88. */
const toExact = (value: Numeric): SafeDecimal => {
  const exact = new SafeDecimal(value);
  // JavaScript's numbers are exact to 15 digits, so only longer ones can contain an error.
  if (typeof value !== 'number' || !(exact.precision() > 15)) return exact;
  const rounded = exact.toSignificantDigits(15, SafeDecimal.ROUND_HALF_UP);
  // Rounding turns an error into zeros at the end, which `precision` doesn't count: 67196.8800000000 has 7 digits. Values that
  // really are that long, such as 1 / 3, keep all 15.
  const hadError = rounded.precision() < 14;
  return hadError ? rounded : exact;
};

/** `text`: the formatted value without its sign. Values that are rounded to 0 have none, negative percentages always. */
const signOf = (value: SafeDecimal, text: string, { sign = 'auto', style }: NumOptions) => {
  const isZero = !/[1-9]/.test(text);
  if (isZero) return '';
  if (value.isNegative()) return sign !== 'never' || style === 'percent' ? '-' : '';
  return sign === 'always' ? '+' : '';
};

/** Formats a number in a language. Unknown values read "--". */
export const formatNumber = (value: Numeric | null | undefined, locale: string, options: NumOptions = {}) => {
  const { rounding = 'down', style, pad, grouping = true, coin } = options;
  const requestedPrecision = options.precision ?? options.maximumFractionDigits;
  const isDollarAmount = isDollar(coin ?? options.of ?? '');
  const known = toExact(value ?? Number.NaN);
  // Division by 0 makes a value unknown, too.
  if (!known.isFinite()) return '--';
  const exact = style === 'percent' ? known.times(100) : known;
  const precision = requestedPrecision ?? (pad ? maxDecimalsOf(exact) : 'default');
  const rounded = precision === 'default' ? exact : exact.toDecimalPlaces(precision, roundings[rounding]);
  const size = rounded.abs();
  const toPlainText = () => {
    if (pad && typeof requestedPrecision === 'number') return size.toFixed(requestedPrecision);
    return pad === undefined && isDollarAmount ? withTwoDecimals(size.toFixed()) : size.toFixed();
  };
  const writeAll = () =>
    localNumber(withZeros(toPlainText(), options.subscriptZeros), locale, { isGrouped: grouping });
  const text = options.short ? shortText(size.toNumber(), locale, pad) : writeAll();
  const unit = (style === 'percent' ? percentSign(locale) : '') + (coin ? ` ${coin}` : '');
  // In right-to-left languages, sign and unit would otherwise switch sides.
  return leftToRight(signOf(rounded, text, options) + text + unit, locale);
};
