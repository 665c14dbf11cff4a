import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import type { EarnProduct } from '@/earn/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Yearly rates of investment products. Staking and fixed deposits have a fixed rate. That of flexible savings and arbitrage
// products changes daily, and some of these are portfolios of several products.

/** Yearly rate of a product, as a fraction. Undefined if unknown. */
export type YearlyRate = (product: EarnProduct, coupon?: BonusCoupon) => SafeDecimal | undefined;

/** Adds the bonus of a coupon, a fraction of the rate: with 0.1, a rate of 5% becomes 5.5%. Negative rates stay unchanged. */
export const withBonus = (rate: SafeDecimal, coupon?: BonusCoupon) =>
  coupon && rate.greaterThan(0) ? rate.times(new SafeDecimal(coupon.bonus_rate).plus(1)) : rate;

/** Fixed rate of a product. The server sends a fraction. */
export const fixedRateOf: YearlyRate = ({ apr }, coupon) =>
  apr === undefined ? undefined : withBonus(new SafeDecimal(apr), coupon);

/**
 * Yearly rate of a product in a portfolio, calculated from the last day's profit. The server sends percent. 0 is a valid rate, as
 * parts of a portfolio can earn nothing. `NaN` if unknown.
 */
export const yearlyRateOfPart = (
  { twenty_four_hour_apr, public_lending_apr }: EarnProduct,
  coupon?: BonusCoupon,
): SafeDecimal =>
  withBonus(
    new SafeDecimal(twenty_four_hour_apr ?? public_lending_apr?.one_day_avg_apr ?? Number.NaN).div(100),
    coupon,
  );

/** The same rate for a whole product. Here, the server sends 0 if the rate is unknown. */
export const lastDayRateOf: YearlyRate = (product, coupon) => {
  const rate = yearlyRateOfPart(product, coupon);
  return rate.isZero() || rate.isNaN() ? undefined : rate;
};

/** Expected yearly rate of an arbitrage product until its next profit, without coupons. `NaN` if unknown. */
export const expectedRateOf = ({ product_funding_rate: funding }: EarnProduct): SafeDecimal =>
  new SafeDecimal(funding?.expected_apr ?? Number.NaN).div(100);

/**
 * Whether the product earns nothing until its next profit, even if the rate of the last day is positive. False if the expected rate is
 * unknown.
 */
export const earnsNothing = (product: EarnProduct): boolean => expectedRateOf(product).lessThanOrEqualTo(0);
