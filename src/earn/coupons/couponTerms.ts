import type { FormatNum } from '@/base/texts/numbers';
import { spanText } from '@/base/texts/spanText';
import type { Translate } from '@/base/texts/translate';
import { principalOf } from '@/earn/products/holdingOf';
import type { EarnPart, EarnProduct } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { DateUtils } from '@/network/date/DateUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { BonusCoupon } from './bonusCoupon';

// A coupon raises the interest of an earn product for some days, up to a maximum investment. This file calculates its terms and its
// effect on the interest.

/**
 * Time at which a used coupon stops raising the interest, as records can lack `maturity_time`. Its days are calendar days in the
 * user's time zone. Undefined for unused coupons, which must be used before their `expire_time`.
 */
export const couponExpiry = ({ use_time, effective_days }: BonusCoupon): number | undefined => {
  if (use_time === undefined) return undefined;
  const date = new Date(use_time);
  return date.setDate(date.getDate() + effective_days);
};

/** Rounded time until `end`, such as "10 d 4 h"; "--" if unknown or less than a minute. */
export const roughTimeLeftText = (end = 0): string => {
  const remaining = end - now();
  return remaining >= minute ? spanText(remaining, { isRough: true }) : '--';
};

/** Exact time until `end`, such as "1D5M"; "--" if undefined, past or below a minute. */
export const exactTimeLeftText = (end: number | undefined, st: Translate): string => {
  const { day, hour, minute: minutes } = DateUtils.getTimeLasting(Math.max((end ?? 0) - now(), 0));
  const parts = [
    day > 0 && st('common_time_day', { day }),
    hour > 0 && st('common_time_short_hour', { hour }),
    minutes > 0 && st('common_time_short_minute', { minute: minutes }),
  ];
  return parts.filter(Boolean).join('').toUpperCase() || '--';
};

/** The factor that a coupon applies to a rate, such as "× 1.2". "+20%" could be read as percentage points. */
export const bonusFactorText = ({ bonus_rate }: BonusCoupon, num: FormatNum): string =>
  `× ${num(new SafeDecimal(bonus_rate).plus(1), { precision: 4 })}`;

/**
 * Whether an unused coupon is valid for a product, or for a part of it. Coupons without product ids are valid for all. They can
 * expire while a page is open.
 */
export const isCouponValidFor = (
  { supported_product_ids: ids = [], expire_time = Infinity }: BonusCoupon,
  { product_id, composite_products: parts = [] }: EarnProduct,
): boolean => {
  if (expire_time <= now()) return false;
  const isForAllProducts = ids.length === 0;
  return (
    isForAllProducts || [product_id, ...parts.map((part) => part.product_id)].some((id) => ids.includes(id))
  );
};

/**
 * Products whose rate a coupon can raise now. In a portfolio, these are the parts with the user's money, each of which can have one
 * coupon at a time. `activeCoupons` are listed by product id.
 */
export const raisableProducts = (
  coupon: BonusCoupon,
  product: EarnProduct,
  activeCoupons?: ReadonlyMap<string, BonusCoupon>,
): readonly EarnPart[] => {
  const { composite_products: parts = [] } = product;
  // Unknown investments are `NaN`, and count.
  const candidates = parts.length ? parts.filter((part) => !principalOf(part).isZero()) : [product];
  return candidates.filter(
    (candidate) => isCouponValidFor(coupon, candidate) && !activeCoupons?.has(candidate.product_id),
  );
};

/**
 * What a coupon adds to the interest of an investment during the coupon's `effective_days`, at the current rate, up to its maximum
 * amount. Rates are fractions: a `bonus_rate` of 0.2 raises a `yearlyRate` of 0.05 to 0.06.
 */
export const bonusOf = (
  { bonus_rate, effective_days, max_amount = 'Infinity' }: BonusCoupon,
  yearlyRate: Numeric,
  invested: Numeric,
): SafeDecimal =>
  SafeDecimal.min(invested, max_amount)
    .times(yearlyRate)
    .times(bonus_rate)
    .times(effective_days)
    .div(365)
    .toDecimalPlaces(8, SafeDecimal.ROUND_DOWN);

/**
 * The coupon with its average effect on an existing investment, as it raises the interest of at most `max_amount`: with a maximum
 * of 100 and 400 invested, a `bonus_rate` of 0.2 becomes 0.05.
 */
export const averagedCoupon = (
  coupon: BonusCoupon | undefined,
  invested: Numeric,
): BonusCoupon | undefined => {
  if (coupon?.max_amount === undefined) return coupon;
  const raisedShare = SafeDecimal.min(1, new SafeDecimal(coupon.max_amount).div(invested));
  return { ...coupon, bonus_rate: raisedShare.times(coupon.bonus_rate).toFixed() };
};

/**
 * Yearly rate of an additional investment. What the user has `invested` in the product before uses up the coupon's maximum amount
 * first: with a maximum of 100 and 80 invested, the coupon raises the rate of only 20 of the new `amount`. `rateWith` returns the
 * rate with the coupon, or without one.
 */
export const rateOfInvestment = <Rate extends SafeDecimal | undefined>(
  rateWith: (coupon?: BonusCoupon) => Rate,
  coupon: BonusCoupon | undefined,
  amount: Numeric,
  invested: Numeric,
): Rate | SafeDecimal => {
  const [rate, raisedRate] = [rateWith(), rateWith(coupon)];
  if (!coupon || !rate || !raisedRate) return rate;
  // Before an amount is entered, the rate of the smallest one.
  const investment = SafeDecimal.max(amount, '0.00000001');
  const remainingMaximum = new SafeDecimal(coupon.max_amount ?? Infinity).minus(invested);
  /** The part of the investment that gets the raised rate. */
  const raisedAmount = SafeDecimal.max(0, SafeDecimal.min(investment, remainingMaximum));
  return raisedRate.minus(rate).times(raisedAmount).div(investment).plus(rate);
};
