import { compareNumbers } from '@/earn/products/compareNumbers';
import { earnKinds } from '@/earn/products/earnKinds';
import { principalOf } from '@/earn/products/holdingOf';
import { expectedRateOf, yearlyRateOfPart, withBonus } from '@/earn/products/yearlyRates';
import type { EarnPart, EarnProduct, StakingModuleTag } from '@/earn/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { BonusCoupon } from './bonusCoupon';
import { averagedCoupon } from './couponTerms';

/** Active coupons by product id. */
type CouponsByProduct = ReadonlyMap<string, BonusCoupon>;

/**
 * Rate of a portfolio, weighted by the amounts that the user has invested in its parts. Undefined without investments, or if an
 * amount is unknown.
 */
const averageRateOf = (
  parts: readonly EarnPart[],
  rateOf: (part: EarnPart) => SafeDecimal,
): SafeDecimal | undefined => {
  const weighted = parts.map((part) => ({
    amount: principalOf(part),
    rate: rateOf(part),
  }));
  const total = SafeDecimal.sum(0, ...weighted.map(({ amount }) => amount));
  if (!total.greaterThan(0)) return undefined;
  // Parts without investments are left out, as their rate can be NaN.
  const invested = weighted.filter(({ amount }) => amount.greaterThan(0));
  return SafeDecimal.sum(...invested.map(({ amount, rate }) => rate.times(amount))).div(total);
};

/**
 * Current yearly rate that the user gets for a product, coupons included, as a fraction. Undefined if unknown. For a portfolio, it
 * is the average of the parts in which the user has invested. For the expected rate of arbitrage products, see `calcFsaApr`.
 *
 * `invested`: the user's investment in a product without parts. Coupons can have a maximum amount, and raise the rate of larger
 * investments less.
 */
export const userRateOf = (
  tag: StakingModuleTag,
  product: EarnProduct,
  coupons?: CouponsByProduct,
  invested: Numeric = 0,
): SafeDecimal | undefined => {
  const couponOf = ({ product_id }: EarnProduct, amount: Numeric) =>
    averagedCoupon(coupons?.get(product_id), amount);
  const productRate = earnKinds[tag].yearlyRate(product, couponOf(product, invested));
  if (!productRate) return undefined;
  const { composite_products: parts = [] } = product;
  const averageRate = averageRateOf(parts, (part) =>
    yearlyRateOfPart(part, couponOf(part, principalOf(part))),
  );
  // Products without parts, and portfolios in which the user hasn't invested, have no average.
  return averageRate ?? productRate;
};

/**
 * The yearly rate that an arbitrage product is expected to earn until its next profit, coupons included, as a fraction. For a
 * portfolio, it is the average of the parts in which the user has invested. Without an investment, it is the highest rate of a
 * part, as new investments go there. For `invested`, see `userRateOf`.
 */
export const calcFsaApr = (
  product: EarnProduct,
  coupons?: CouponsByProduct,
  invested: Numeric = 0,
): SafeDecimal => {
  const rateOf = (eachProduct: EarnProduct, amount: Numeric) =>
    withBonus(expectedRateOf(eachProduct), averagedCoupon(coupons?.get(eachProduct.product_id), amount));
  const { composite_products: parts = [] } = product;
  if (!parts.length) return rateOf(product, invested);
  const [bestPart = product] = parts.toSorted((a, b) => compareNumbers(expectedRateOf(b), expectedRateOf(a)));
  return averageRateOf(parts, (part) => rateOf(part, principalOf(part))) ?? rateOf(bestPart, 0);
};
