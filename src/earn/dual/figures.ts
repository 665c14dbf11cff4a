import { year } from '@/network/clock/spans';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { DualCoinType } from './terms';

// What the figures of dual investments and their bots are made of.

/** What isn't known. */
export const unknown = '--';

export interface Figure {
  /** A decimal text. */
  value: string;
  display: string;
  unit: string;
}
export interface Ratio {
  value: string;
  percent: string;
}

type Maybe = Numeric | null | undefined;

export const isNumber = (value: Maybe): value is Numeric =>
  value !== null && value !== undefined && value !== '' && Number.isFinite(Number(value));
export const isSome = (value: Maybe): value is Numeric => isNumber(value) && Number(value) !== 0;
export const isPositive = (value: Maybe): value is Numeric => isNumber(value) && Number(value) > 0;

export const toDecimalPlaces = (value: Maybe, decimals = 8): string =>
  NumberCommonUtils.formatterDecimalToStr(value, decimals);

/** "+12.5%", of a fraction. */
export const signedPercent = (ratio: Numeric) =>
  NumberCommonUtils.toPercent(new SafeDecimal(ratio).times(100), true, true);
const plainPercent = (ratio: Numeric) => NumberCommonUtils.toPercent(new SafeDecimal(ratio).times(100));

/** A part of a whole; nothing where there is no whole. */
export const shareOf = (part: Maybe, whole: Maybe): SafeDecimal | undefined =>
  isNumber(part) && isSome(whole) ? new SafeDecimal(part).div(whole) : undefined;

/** The same as "12.50%". */
export const shareText = (part: Maybe, whole: Maybe): string => {
  const share = shareOf(part, whole);
  return share ? plainPercent(share) : unknown;
};

export const unknownRatio: Ratio = { value: unknown, percent: unknown };
export const toRatio = (ratio: SafeDecimal | undefined): Ratio =>
  ratio ? { value: ratio.toFixed(), percent: signedPercent(ratio) } : unknownRatio;

/** A figure in all its decimals. */
export const toFigure = (value: Maybe, unit: string): Figure =>
  isNumber(value)
    ? { value: new SafeDecimal(value).toFixed(), display: NumberCommonUtils.toNormalPrice(value), unit }
    : { value: unknown, display: unknown, unit };

/** What a ratio comes to in a year, when it was earned between two times. */
export const yearlyOf = (ratio: SafeDecimal | undefined, from: number, to: number | undefined) =>
  ratio && to !== undefined && to > from ? ratio.times(year).div(to - from) : undefined;
/** Nobody can lose more than all: a loss that goes on like that for a year is none that can be told. */
export const yearText = (rate?: Numeric): string =>
  isNumber(rate) && new SafeDecimal(rate).greaterThanOrEqualTo(-1) ? signedPercent(rate) : unknown;
export const yearlyPercent = (...earned: Parameters<typeof yearlyOf>): string =>
  yearText(yearlyOf(...earned));

interface Sides {
  base: string;
  currency: string;
  base_precision?: number;
  currency_precision?: number;
}
/** The coin of one side, and with how many decimals it is shown. */
export const sideOf = (of: Sides, type: DualCoinType | 'unknown' | undefined) =>
  type === DualCoinType.base
    ? { coin: of.base, decimals: of.base_precision ?? 8 }
    : { coin: of.currency, decimals: of.currency_precision ?? 8 };
