import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { BonusCoupon, EarnProduct } from '../terms';

/** What a product earns in a year, as a fraction; nothing when unknown. */
export type YearlyRate = (product: EarnProduct, coupon?: BonusCoupon) => SafeDecimal | undefined;

/** A coupon adds to what is earned: it makes no loss greater. */
export const withBonus = (rate: SafeDecimal, coupon?: BonusCoupon) =>
  coupon && rate.greaterThan(0) ? rate.times(new SafeDecimal(coupon.bonus_rate).plus(1)) : rate;

/** Rates that travel as fractions. */
export const rateOfTerm: YearlyRate = ({ apr }, coupon) =>
  apr === undefined ? undefined : withBonus(new SafeDecimal(apr), coupon);

/** What the last day has brought, which travels in percent; 0 says that it isn't known. Parts of others have it elsewhere. */
export const rateOfLastDay: YearlyRate = ({ twenty_four_hour_apr, public_lending_apr }, coupon) => {
  const rate = new SafeDecimal(twenty_four_hour_apr ?? public_lending_apr?.one_day_avg_apr);
  return rate.isZero() ? undefined : withBonus(rate.div(100), coupon);
};
