import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { formTermsOf } from '@/bot/create/formTerms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';

// Warnings about valid prices that are so far from the market that they may be typing errors.

export const PriceNonComplianceType = stringEnum(
  'topNonCompliance',
  'bottomNonCompliance',
  'rangeNonCompliance',
  'tpNonCompliance',
  'slNonCompliance',
  'triggerPriceNonCompliance',
);
export type PriceNonComplianceType = keyof typeof PriceNonComplianceType;

export interface PriceWarning {
  type: PriceNonComplianceType;
  reason: string;
  /** Refers to the upper stop-loss of a neutral grid. Set by `priceWarnings`. */
  isUpper?: boolean;
}

/** Limits for the ratio of a price to the current one. */
const maxRatio = 10;
const minRatio = 0.1;

/** Returns `price` ÷ `reference`. Undefined if `reference` isn't positive. */
const ratioOf = (price: Numeric, reference: Numeric) => {
  const divisor = new SafeDecimal(reference);
  return divisor.greaterThan(0) ? new SafeDecimal(price).div(divisor) : undefined;
};

/**
 * Whether a price is far above or below the current one (`reference`), with the formatted ratio: a multiple if above, a
 * percentage if below.
 */
const distanceTextOf = (price: Numeric, reference: Numeric) => {
  const ratio = ratioOf(price, reference);
  if (ratio?.greaterThan(maxRatio)) return { above: $num(ratio, { precision: 2, rounding: 'half_up' }) };
  if (!ratio?.lessThan(minRatio)) return {};
  const percent = ratio.times(100);
  // Two decimals, or more for tiny prices, which would read 0%.
  const precision = Math.max(2, percent.toSignificantDigits(1).decimalPlaces());
  return { below: $num(percent, { precision, rounding: 'half_up' }) };
};

/** Compares the limits of a range with each other. `hasDetailedTexts`: very wide ranges have texts of their own. */
const rangeWidthWarning = (
  top: Numeric,
  bottom: Numeric,
  { hasDetailedTexts }: { hasDetailedTexts: boolean },
): PriceWarning | undefined => {
  const widthRatio = ratioOf(top, bottom);
  if (!widthRatio?.greaterThan(100)) return undefined;
  const type = PriceNonComplianceType.rangeNonCompliance;
  if (hasDetailedTexts && widthRatio.greaterThanOrEqualTo(1000))
    return { type, reason: $st('price_range_check_range_recommend_range_1000') };
  if (hasDetailedTexts && widthRatio.greaterThanOrEqualTo(200))
    return { type, reason: $st('price_range_check_range_recommend_range_200') };
  return { type, reason: $st('price_range_check_range_recommend') };
};

interface Range {
  currentPrice: Numeric;
  top: Numeric;
  bottom: Numeric;
}

/**
 * Warns if the range of a spot grid is very wide, or else if it is far from the price at which the grid starts. Pass that price as
 * `currentPrice`: the trigger price if the grid has one.
 */
export const priceRangeComplianceCheck = (
  { currentPrice, top, bottom }: Range,
  botType?: string,
): PriceWarning | undefined => {
  // True for the current type of spot grids. Older types, which can still be adjusted, have a single text for all wide ranges.
  const hasDetailedTexts = formTermsOf(botType).priceCheck === 'spotGrid';
  const widthWarning = rangeWidthWarning(top, bottom, { hasDetailedTexts });
  if (widthWarning) return widthWarning;
  if (distanceTextOf(bottom, currentPrice).above)
    return {
      type: PriceNonComplianceType.bottomNonCompliance,
      reason: $st('price_range_check_bottom_recommend', { price: $num(currentPrice) }),
    };
  if (distanceTextOf(top, currentPrice).below)
    return {
      type: PriceNonComplianceType.topNonCompliance,
      reason: $st('price_range_check_top_recommend', { price: $num(currentPrice) }),
    };
  return undefined;
};

/** For futures grids, in displayed prices. Unlike for spot grids, the position of the range takes precedence over its width. */
export const gfPriceRangeComplianceCheck = ({
  currentPrice,
  top,
  bottom,
}: Range): PriceWarning | undefined => {
  const { above } = distanceTextOf(bottom, currentPrice);
  if (above)
    return {
      type: PriceNonComplianceType.bottomNonCompliance,
      reason: $st('grid_futures_price_tip_bottom_err_msg', { diff: above }),
    };
  const { below } = distanceTextOf(top, currentPrice);
  if (below)
    return {
      type: PriceNonComplianceType.topNonCompliance,
      reason: $st('grid_futures_price_tip_top_err_msg', { diff: below }),
    };
  return rangeWidthWarning(top, bottom, { hasDetailedTexts: true });
};

interface UserPrice {
  userPrice: Numeric;
  currentPrice: Numeric;
}
interface StopPrice extends UserPrice {
  trend: string;
}

/** Warns of a take-profit that requires an extreme price move. One on the wrong side of the price is rejected elsewhere. */
export const tpPriceCheck = ({ userPrice, currentPrice, trend }: StopPrice): PriceWarning | undefined => {
  const { above, below } = distanceTextOf(userPrice, currentPrice);
  const type = PriceNonComplianceType.tpNonCompliance;
  if (trend === GridFuturesTrend.long && above)
    return { type, reason: $st('grid_futures_price_tip_tp_long_err_msg', { diff: above }) };
  if (trend === GridFuturesTrend.short && below)
    return { type, reason: $st('grid_futures_price_tip_tp_short_err_msg', { diff: below }) };
  return undefined;
};

/**
 * Warns of a stop-loss that requires an extreme price move. `trend`: for a neutral grid, "short" checks its upper stop, and
 * "long" the lower one.
 */
export const slPriceCheck = ({ userPrice, currentPrice, trend }: StopPrice): PriceWarning | undefined => {
  const { above, below } = distanceTextOf(userPrice, currentPrice);
  const type = PriceNonComplianceType.slNonCompliance;
  if (trend === GridFuturesTrend.long && below)
    return { type, reason: $st('grid_futures_price_tip_sl_long_err_msg', { diff: below }) };
  if (trend === GridFuturesTrend.short && above)
    return { type, reason: $st('grid_futures_price_tip_sl_short_err_msg', { diff: above }) };
  return undefined;
};

export const triggerPriceCheck = ({ userPrice, currentPrice }: UserPrice): PriceWarning | undefined => {
  const { above, below } = distanceTextOf(userPrice, currentPrice);
  const type = PriceNonComplianceType.triggerPriceNonCompliance;
  if (above) return { type, reason: $st('grid_futures_price_tip_trigger_long_err_msg', { diff: above }) };
  if (below) return { type, reason: $st('grid_futures_price_tip_trigger_short_err_msg', { diff: below }) };
  return undefined;
};
