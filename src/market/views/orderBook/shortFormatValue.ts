import { type Numeric, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';

export interface ShortUnit {
  /** The smallest number that is counted in the unit. */
  minimum: number;
  suffix: string;
}

const thousands: ShortUnit[] = [
  { minimum: 1e12, suffix: 'T' },
  { minimum: 1e9, suffix: 'B' },
  { minimum: 1e6, suffix: 'M' },
  { minimum: 1e3, suffix: 'K' },
];

const units: Record<string, ShortUnit[]> = {
  'zh-CN': [
    { minimum: 1e12, suffix: '万亿' },
    { minimum: 1e8, suffix: '亿' },
    { minimum: 1e4, suffix: '万' },
  ],
  'zh-TW': [
    { minimum: 1e12, suffix: '萬億' },
    { minimum: 1e8, suffix: '億' },
    { minimum: 1e4, suffix: '萬' },
  ],
};

/** In what a language counts large numbers, the largest unit first. */
export const getLocaleShortConfig = (locale = ''): readonly ShortUnit[] => units[locale] ?? thousands;

export type FormatNumber = (value: Numeric, options: { precision: number }) => string;

interface ShortFormat {
  value: Numeric;
  $num?: FormatNumber;
  rounding?: Rounding;
  /** Decimals of a number that is too small for any unit. */
  precision?: number;
  locale?: string;
  /** Decimals in front of a unit. */
  shortPrecision?: number;
}

/** A number in few characters: 1.23M. What is no number is "0". */
export const shortFormatValue = (asked: ShortFormat): string => {
  const {
    value,
    $num: num,
    rounding = SafeDecimal.ROUND_FLOOR,
    precision = 0,
    locale,
    shortPrecision = 2,
  } = asked;
  const write = (exact: SafeDecimal, decimals: number) => {
    const rounded = exact.toDecimalPlaces(decimals, rounding);
    return num ? num(rounded, { precision: decimals }) : rounded.toFixed();
  };
  try {
    const number = new SafeDecimal(value);
    if (!number.isFinite()) return '0';
    const unit = getLocaleShortConfig(locale).find(({ minimum }) => number.greaterThanOrEqualTo(minimum));
    return unit ? write(number.div(unit.minimum), shortPrecision) + unit.suffix : write(number, precision);
  } catch {
    return '0';
  }
};
