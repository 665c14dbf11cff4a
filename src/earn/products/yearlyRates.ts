import type { BonusCoupon, EarnProduct } from '@/earn/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Yearly rate of a product, as a fraction. Undefined if unknown. */
export type YearlyRate = (product: EarnProduct, coupon?: BonusCoupon) => SafeDecimal | undefined;

/** Adds the bonus of a coupon, a fraction of the rate: with 0.1, a rate of 5% becomes 5.5%. Negative rates stay unchanged. */
export const withBonus = (rate: SafeDecimal, coupon?: BonusCoupon) =>
  coupon && rate.greaterThan(0) ? rate.times(new SafeDecimal(coupon.bonus_rate).plus(1)) : rate;

/** For rates that are sent as fractions. */
export const rateOfTerm: YearlyRate = ({ apr }, coupon) =>
  apr === undefined ? undefined : withBonus(new SafeDecimal(apr), coupon);

/** Rate of the last day, which is sent in percent. `NaN` if unknown. Parts of composite products can have a rate of 0. */
export const rateOfPart = (
  { twenty_four_hour_apr, public_lending_apr }: EarnProduct,
  coupon?: BonusCoupon,
): SafeDecimal =>
  withBonus(
    new SafeDecimal(twenty_four_hour_apr ?? public_lending_apr?.one_day_avg_apr ?? Number.NaN).div(100),
    coupon,
  );

/** Rate of the last day of a whole product, where 0 means unknown. */
export const rateOfLastDay: YearlyRate = (product, coupon) => {
  const rate = rateOfPart(product, coupon);
  return rate.isZero() || rate.isNaN() ? undefined : rate;
};

/** Expected yearly rate of an arbitrage product until its next profit, without coupons. `NaN` if unknown. */
export const nextRateOf = ({ product_funding_rate: funding }: EarnProduct): SafeDecimal =>
  new SafeDecimal(funding?.expected_apr ?? Number.NaN).div(100);
