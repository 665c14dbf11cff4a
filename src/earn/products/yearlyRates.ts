import type { BonusCoupon, EarnProduct } from '@/earn/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** What a product earns in a year, as a fraction; nothing when unknown. */
export type YearlyRate = (product: EarnProduct, coupon?: BonusCoupon) => SafeDecimal | undefined;

/** A coupon adds to what is earned: it makes no loss greater. */
export const withBonus = (rate: SafeDecimal, coupon?: BonusCoupon) =>
  coupon && rate.greaterThan(0) ? rate.times(new SafeDecimal(coupon.bonus_rate).plus(1)) : rate;

/** Rates that travel as fractions. */
export const rateOfTerm: YearlyRate = ({ apr }, coupon) =>
  apr === undefined ? undefined : withBonus(new SafeDecimal(apr), coupon);

/** What a part of a composite product has brought in the last day, which travels in percent; not a number when unknown. */
export const rateOfPart = (
  { twenty_four_hour_apr, public_lending_apr }: EarnProduct,
  coupon?: BonusCoupon,
): SafeDecimal =>
  withBonus(
    new SafeDecimal(twenty_four_hour_apr ?? public_lending_apr?.one_day_avg_apr ?? Number.NaN).div(100),
    coupon,
  );

/** The same of a whole product, where 0 says that it isn't known. */
export const rateOfLastDay: YearlyRate = (product, coupon) => {
  const rate = rateOfPart(product, coupon);
  return rate.isZero() || rate.isNaN() ? undefined : rate;
};

/** What an arbitrage product would bring until its next profit, without coupons; not a number when unknown. */
export const nextRateOf = ({ product_funding_rate: funding }: EarnProduct): SafeDecimal =>
  new SafeDecimal(funding?.expected_apr ?? Number.NaN).div(100);
