import { compareFigures } from '@/earn/products/compareFigures';
import { earnKinds } from '@/earn/products/earnKinds';
import { nextRateOf, rateOfPart, withBonus } from '@/earn/products/yearlyRates';
import type { BonusCoupon, EarnPart, EarnProduct, StakingModuleTag } from '@/earn/terms';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** The coupons in use, by product. */
type InUse = ReadonlyMap<string, BonusCoupon>;
type RateOf = (product: EarnProduct) => SafeDecimal;

/**
 * What the parts of a composite product bring, by how much counts as invested in each; nothing where none has any, or where one
 * doesn't tell it.
 */
const rateOfOwn = (parts: readonly EarnPart[], rateOf: RateOf): SafeDecimal | undefined => {
  const held = parts.map((part) => ({
    amount: new SafeDecimal(orNaN(part.invested_amount)),
    rate: rateOf(part),
  }));
  const total = SafeDecimal.sum(0, ...held.map(({ amount }) => amount));
  if (!total.greaterThan(0)) return undefined;
  // The rate of a part without money may be unknown.
  const invested = held.filter(({ amount }) => amount.greaterThan(0));
  return SafeDecimal.sum(...invested.map(({ amount, rate }) => rate.times(amount))).div(total);
};

/** What a product brings its user a year, as a fraction; nothing when unknown. */
export const ownRate = (
  tag: StakingModuleTag,
  product: EarnProduct,
  coupons?: InUse,
): SafeDecimal | undefined => {
  const rate = earnKinds[tag].yearlyRate(product, coupons?.get(product.product_id));
  const { composite_products: parts = [] } = product;
  return rate && (rateOfOwn(parts, (part) => rateOfPart(part, coupons?.get(part.product_id))) ?? rate);
};

/** The same of arbitrage products until the next profit. New money goes into the part that brings most by itself. */
export const calcFsaApr = (product: EarnProduct, coupons?: InUse): SafeDecimal => {
  const rateOf: RateOf = (one) => withBonus(nextRateOf(one), coupons?.get(one.product_id));
  const { composite_products: parts = [] } = product;
  if (!parts.length) return rateOf(product);
  const [best = product] = parts.toSorted((a, b) => compareFigures(nextRateOf(b), nextRateOf(a)));
  return rateOfOwn(parts, rateOf) ?? rateOf(best);
};
