import { getTradeDependencyInstance } from '../dependency/holder';
import { localNumber } from './localNumber';
import { type Numeric, SafeDecimal } from './SafeDecimal';

const roundings = {
  up: SafeDecimal.ROUND_UP,
  down: SafeDecimal.ROUND_DOWN,
  ceil: SafeDecimal.ROUND_CEIL,
  floor: SafeDecimal.ROUND_FLOOR,
  half_up: SafeDecimal.ROUND_HALF_UP,
  half_ceil: SafeDecimal.ROUND_HALF_CEIL,
};

export interface NumberFormatOptions {
  /** So many decimals, or the value's own. */
  precision?: number | 'default';
  rounding?: keyof typeof roundings;
  /** "always" writes "+" before a positive value. */
  sign?: 'auto' | 'always' | 'never';
  locale?: string;
}

/** Numbers as they are shown, in the language of the app. */
export const NumberFormatter = {
  format: (value: Numeric, options: NumberFormatOptions = {}): string => {
    const { precision = 'default', rounding = 'down', sign = 'auto' } = options;
    const { locale = getTradeDependencyInstance().getLocale() } = options;
    const exact = new SafeDecimal(value);
    const rounded = precision === 'default' ? exact : exact.toDecimalPlaces(precision, roundings[rounding]);
    const text = precision === 'default' ? rounded.abs().toFixed() : rounded.abs().toFixed(precision);
    const minus = rounded.isNegative() && !rounded.isZero() && sign !== 'never' ? '-' : '';
    const plus = rounded.greaterThan(0) && sign === 'always' ? '+' : '';
    return minus + plus + localNumber(text, locale);
  },
};

/**
 * A price or a bound as a request carries it: plain digits, never an exponent. What is missing stays missing, and what
 * is no number stays for the server to refuse: "0" would be a price.
 */
export const FormatNumStr = <Value extends Numeric | null | undefined>(
  value: Value,
): string | Extract<Value, null | undefined> => {
  if (value === null || value === undefined) return value as Extract<Value, null | undefined>;
  const text = String(value);
  return text.trim() === '' || Number.isNaN(Number(text)) ? text : new SafeDecimal(value).toFixed();
};

interface PrecisionQty<Options> {
  val: Numeric;
  $num: (value: Numeric, options: Options & { precision: number }) => string;
  precision: number;
  numOptions: Options;
}

/** A quantity at a display precision, through the view's own number formatter. */
export const getPrecisionQty = <Options extends object>({
  val,
  $num,
  precision,
  numOptions,
}: PrecisionQty<Options>) => $num(val, { ...numOptions, precision });
