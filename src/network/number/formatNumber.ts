import { isDollar } from '@/network/edition/dollarCoins';
import { leftToRight } from '@/platform/device/isRTL';
import { localNumber, percentSign } from './localNumber';
import { mostDecimalsOf } from './maxDecimals';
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
  /** So many decimals at most, or the value's own. */
  precision?: number | 'default';
  maximumFractionDigits?: number;
  rounding?: keyof typeof roundings;
  /** "always" writes "+" before a gain, "never" no sign at all; only a rate below 0 always says so. */
  sign?: 'auto' | 'always' | 'never';
  /** The value is a ratio: 0.001 is 0.1%. */
  style?: 'decimal' | 'percent';
  /**
   * Keeps the zeros at the end, up to the precision. Without one, the value has its own decimals, eight at most unless it is tiny.
   * `false` drops them even from dollars, which otherwise have both cents or none.
   */
  pad?: boolean;
  /** 0.0000012 is 0.0₅12. A number tells from how many zeros on. */
  subscriptZeros?: boolean | number;
  /** 1.2M. */
  short?: boolean;
  grouping?: boolean;
  /** The unit behind the number. */
  coin?: string;
  /** The same where the text around the number names it. */
  of?: string;
}

/** A price with all decimals that its pair has; with its own where nobody knows how many those are. */
export const toPadded = (
  value: Numeric,
  places: number | undefined,
  rounding: Rounding = SafeDecimal.ROUND_HALF_UP,
): string =>
  new SafeDecimal(value).toDecimalPlaces(places ?? mostDecimalsOf(value), rounding).toFixed(places);

const shortText = (value: SafeDecimal, locale: string, pad: NumOptions['pad']) => {
  const write = (notation: 'compact' | 'standard', decimals = 2) =>
    numberFormatOf(locale, {
      notation,
      minimumFractionDigits: pad ? decimals : 0,
      maximumFractionDigits: decimals,
    }).format(value.toNumber());
  const text = write('compact');
  // Some languages have no short word for thousands: there, the decimals go instead.
  return value.abs().greaterThanOrEqualTo(10_000) && text === write('standard') ? write('standard', 0) : text;
};

const withZeros = (text: string, from: NumOptions['subscriptZeros']) =>
  from ? withSubscriptZeros(text, from === true ? undefined : from) : text;

/** 12.5 dollars are 12.50: one cent alone reads like a price, and jumps beside 12.45. */
const withBothCents = (plain: string, { of = '', coin = of, pad }: NumOptions) =>
  pad === undefined && isDollar(coin) && /\.\d$/.test(plain) ? `${plain}0` : plain;

/** A number as the language writes it; "--" where it isn't known, or is missing. */
export const formatNumber = (value: Numeric | null | undefined, locale: string, options: NumOptions = {}) => {
  const { rounding = 'down', sign = 'auto', style, pad = false, grouping = true, coin } = options;
  const told = options.precision ?? options.maximumFractionDigits;
  const known = new SafeDecimal(value ?? Number.NaN);
  // What was divided by nothing is as unknown as what nobody told.
  if (!known.isFinite()) return '--';
  const exact = style === 'percent' ? known.times(100) : known;
  const places = told ?? (pad ? mostDecimalsOf(exact) : 'default');
  const rounded = places === 'default' ? exact : exact.toDecimalPlaces(places, roundings[rounding]);
  const size = rounded.abs();
  const plain = withBothCents(size.toFixed(pad && typeof told === 'number' ? told : undefined), options);
  const text = options.short
    ? shortText(size, locale, pad)
    : localNumber(withZeros(plain, options.subscriptZeros), locale, grouping);
  // What was rounded to nothing is neither a gain nor a loss.
  const isSigned = /[1-9]/.test(text);
  const minus = isSigned && rounded.isNegative() && (sign !== 'never' || style === 'percent') ? '-' : '';
  const plus = isSigned && rounded.isPositive() && sign === 'always' ? '+' : '';
  const unit = (style === 'percent' ? percentSign(locale) : '') + (coin ? ` ${coin}` : '');
  // Else a sign would slip behind its number, and the number behind its unit.
  return leftToRight(minus + plus + text + unit, locale);
};
