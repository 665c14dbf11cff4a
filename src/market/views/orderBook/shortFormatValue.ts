import { type Numeric, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';

export interface ShortUnit {
  /** Lowest number for which the unit is used. */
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

/** Units for large numbers in a language, largest first. */
export const getLocaleShortConfig = (locale = ''): readonly ShortUnit[] => units[locale] ?? thousands;

export type FormatNumber = (value: Numeric, options: { precision: number }) => string;

interface ShortFormat {
  value: Numeric;
  /** Formats the shortened number, such as the 1.23 of "1.23M". By default, it has a decimal point and no group separators. */
  $num?: FormatNumber;
  rounding?: Rounding;
  /** Decimals of numbers without a unit. */
  precision?: number;
  /** Language of the units. By default, they are K, M, B and T. */
  locale?: string;
  /** Decimals of numbers with a unit. */
  shortPrecision?: number;
}

/** Formats a number in a short form such as "1.23M". Returns "0" for invalid numbers. Negative numbers get no unit. */
export const shortFormatValue = (shortFormat: ShortFormat): string => {
  const {
    value,
    $num: num,
    rounding = SafeDecimal.ROUND_FLOOR,
    precision = 0,
    locale,
    shortPrecision = 2,
  } = shortFormat;
  const format = (exact: SafeDecimal, decimals: number) => {
    const rounded = exact.toDecimalPlaces(decimals, rounding);
    return num ? num(rounded, { precision: decimals }) : rounded.toFixed();
  };
  try {
    const number = new SafeDecimal(value);
    if (!number.isFinite()) return '0';
    const unit = getLocaleShortConfig(locale).find(({ minimum }) => number.greaterThanOrEqualTo(minimum));
    return unit ? format(number.div(unit.minimum), shortPrecision) + unit.suffix : format(number, precision);
  } catch {
    return '0';
  }
};
