import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { formTermsOf } from '@/bot/create/formTerms';
import { named } from '@/network/named';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Prices that are allowed, but so far from the market that they may be a slip.

export const PriceNonComplianceType = named(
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
  /** Of the two stop-losses of a neutral grid, it is about the upper one. */
  isUpper?: boolean;
}

/** So many times the current price is far above it; the same part of it is far below. */
const farAbove = 10;
const farBelow = 0.1;

const ratioOf = (price: Numeric, current: Numeric) => {
  const exact = new SafeDecimal(current);
  return exact.greaterThan(0) ? new SafeDecimal(price).div(exact) : undefined;
};

/** On which side a price is far from the current one, and how far: so many times, or the percentage that it is of that. */
const farFrom = (current: Numeric, price: Numeric) => {
  const ratio = ratioOf(price, current);
  if (ratio?.greaterThan(farAbove)) return { above: $num(ratio, { precision: 2, rounding: 'half_up' }) };
  if (ratio?.lessThan(farBelow))
    return { below: $num(ratio.times(100), { precision: 2, rounding: 'half_up' }) };
  return {};
};

const wideRange = (top: Numeric, bottom: Numeric, isGraded: boolean): PriceWarning | undefined => {
  const width = ratioOf(top, bottom);
  if (!width?.greaterThan(100)) return undefined;
  const type = PriceNonComplianceType.rangeNonCompliance;
  if (isGraded && width.greaterThanOrEqualTo(1000))
    return { type, reason: $st('price_range_check_range_recommend_range_1000') };
  if (isGraded && width.greaterThanOrEqualTo(200))
    return { type, reason: $st('price_range_check_range_recommend_range_200') };
  return { type, reason: $st('price_range_check_range_recommend') };
};

interface Range {
  currentPrice: Numeric;
  top: Numeric;
  bottom: Numeric;
}

/** Of a spot grid; the width of the range weighs more than where it lies. */
export const priceRangeComplianceCheck = (
  { currentPrice, top, bottom }: Range,
  botType?: string,
): PriceWarning | undefined => {
  const wide = wideRange(top, bottom, formTermsOf(botType).priceCheck === 'range');
  if (wide) return wide;
  if (farFrom(currentPrice, bottom).above)
    return {
      type: PriceNonComplianceType.bottomNonCompliance,
      reason: $st('price_range_check_bottom_recommend'),
    };
  if (farFrom(currentPrice, top).below)
    return { type: PriceNonComplianceType.topNonCompliance, reason: $st('price_range_check_top_recommend') };
  return undefined;
};

/** Of a futures grid, in the prices that the user sees. */
export const gfPriceRangeComplianceCheck = ({
  currentPrice,
  top,
  bottom,
}: Range): PriceWarning | undefined => {
  const { above } = farFrom(currentPrice, bottom);
  if (above)
    return {
      type: PriceNonComplianceType.bottomNonCompliance,
      reason: $st('grid_futures_price_tip_bottom_err_msg', { diff: above }),
    };
  const { below } = farFrom(currentPrice, top);
  if (below)
    return {
      type: PriceNonComplianceType.topNonCompliance,
      reason: $st('grid_futures_price_tip_top_err_msg', { diff: below }),
    };
  return wideRange(top, bottom, true);
};

interface UserPrice {
  userPrice: Numeric;
  currentPrice: Numeric;
}
interface StopPrice extends UserPrice {
  trend: string;
}

export const tpPriceCheck = ({ userPrice, currentPrice, trend }: StopPrice): PriceWarning | undefined => {
  const { above, below } = farFrom(currentPrice, userPrice);
  const type = PriceNonComplianceType.tpNonCompliance;
  if (trend === GridFuturesTrend.long && above)
    return { type, reason: $st('grid_futures_price_tip_tp_long_err_msg', { diff: above }) };
  if (trend === GridFuturesTrend.short && below)
    return { type, reason: $st('grid_futures_price_tip_tp_short_err_msg', { diff: below }) };
  return undefined;
};

export const slPriceCheck = ({ userPrice, currentPrice, trend }: StopPrice): PriceWarning | undefined => {
  const { above, below } = farFrom(currentPrice, userPrice);
  const type = PriceNonComplianceType.slNonCompliance;
  if (trend === GridFuturesTrend.long && below)
    return { type, reason: $st('grid_futures_price_tip_sl_long_err_msg', { diff: below }) };
  if (trend === GridFuturesTrend.short && above)
    return { type, reason: $st('grid_futures_price_tip_sl_short_err_msg', { diff: above }) };
  return undefined;
};

export const triggerPriceCheck = ({ userPrice, currentPrice }: UserPrice): PriceWarning | undefined => {
  const { above, below } = farFrom(currentPrice, userPrice);
  const type = PriceNonComplianceType.triggerPriceNonCompliance;
  if (above) return { type, reason: $st('grid_futures_price_tip_trigger_long_err_msg', { diff: above }) };
  if (below) return { type, reason: $st('grid_futures_price_tip_trigger_short_err_msg', { diff: below }) };
  return undefined;
};
