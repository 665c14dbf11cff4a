import { year } from '@/network/clock/spans';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { DualCoinType } from './terms';

// Calculation and formatting of amounts and rates for dual investments and their bots.

/** Shown in place of unknown values. */
export const unknownText = '--';

/** A calculated amount with its coin. */
export interface CoinValue {
  /** Decimal string, or "--". */
  value: string;
  /** `value` with the decimals to show. */
  display: string;
  unit: string;
}
export interface Ratio {
  /** Fraction as a decimal string, or "--". */
  value: string;
  /** The formatted percentage, such as "+12.5%". */
  percent: string;
}

type NumericInput = Numeric | null | undefined;

export const isNumber = (value: NumericInput): value is Numeric =>
  value !== null && value !== undefined && value !== '' && Number.isFinite(Number(value));
export const isNonZero = (value: NumericInput): value is Numeric => isNumber(value) && Number(value) !== 0;
export const isPositive = (value: NumericInput): value is Numeric => isNumber(value) && Number(value) > 0;

/** Truncates a number. Missing values become an empty text. */
export const toDecimalPlaces = (value: NumericInput, decimals = 8): string =>
  NumberCommonUtils.formatterDecimalToStr(value, decimals);

/** Formats a fraction as "+12.5%": with its sign, and without zeros at the end. */
export const signedPercent = (ratio: Numeric) =>
  NumberCommonUtils.toPercent(new SafeDecimal(ratio).times(100), true, true);
const plainPercent = (ratio: Numeric) => NumberCommonUtils.toPercent(new SafeDecimal(ratio).times(100));

/** `part` as a fraction of `whole`. Undefined if one of them is unknown, or if `whole` is 0. */
export const shareOf = (part: NumericInput, whole: NumericInput): SafeDecimal | undefined =>
  isNumber(part) && isNonZero(whole) ? new SafeDecimal(part).div(whole) : undefined;

/** Formats `part` as a percentage of `whole`, such as "12.50%". */
export const shareText = (part: NumericInput, whole: NumericInput): string => {
  const share = shareOf(part, whole);
  return share ? plainPercent(share) : unknownText;
};

export const unknownRatio: Ratio = { value: unknownText, percent: unknownText };
export const toRatio = (ratio: SafeDecimal | undefined): Ratio =>
  ratio ? { value: ratio.toFixed(), percent: signedPercent(ratio) } : unknownRatio;

/** Formats an amount without rounding it: `display` has all decimals. */
export const toCoinValue = (value: NumericInput, unit: string): CoinValue =>
  isNumber(value)
    ? { value: new SafeDecimal(value).toFixed(), display: NumberCommonUtils.toNormalPrice(value), unit }
    : { value: unknownText, display: unknownText, unit };

/** The value of a figure as a number, `NaN` if unknown. */
export const valueAsNumber = ({ value }: Pick<CoinValue, 'value'>): number =>
  isNumber(value) ? Number(value) : Number.NaN;

/** Annualizes a return that was earned between two times in milliseconds. Undefined if no time has passed. */
export const yearlyOf = (ratio: SafeDecimal | undefined, from: number, to: number | undefined) =>
  ratio && to !== undefined && to > from ? ratio.times(year).div(to - from) : undefined;
/** Formats a yearly rate. Rates below -100% read "--": an extrapolated loss can't exceed the investment. */
export const yearText = (rate?: Numeric): string =>
  isNumber(rate) && new SafeDecimal(rate).greaterThanOrEqualTo(-1) ? signedPercent(rate) : unknownText;
export const yearlyPercent = (...earned: Parameters<typeof yearlyOf>): string =>
  yearText(yearlyOf(...earned));

/** The two coins of a pair, of which the user invests one. `currency` is the quote coin. */
interface Pair {
  base: string;
  currency: string;
  base_precision?: number;
  currency_precision?: number;
}
/** The coin that the user invests, and the number of decimals to show. The quote coin if `type` is unknown. */
export const investedCoinOf = (pair: Pair, type: DualCoinType | 'unknown' | undefined) =>
  type === DualCoinType.base
    ? { coin: pair.base, decimals: pair.base_precision ?? 8 }
    : { coin: pair.currency, decimals: pair.currency_precision ?? 8 };
