import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { isPositive } from '@/earn/dual/figures';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { type Candidate, priceAtPercent } from '@/earn/dual/strategies/rules';
import { DualCoinType } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * How far a product exceeds the user's target, in percentage points or as a price difference; negative if it falls short.
 * Undefined if its rate or the market price is unknown.
 */
const surplusOf = (
  kind: DCAutoSubOrderType,
  { dual_type, strike, annualizedRate }: Candidate,
  { rate, distance }: Inputs,
  price: string | undefined,
): SafeDecimal | undefined => {
  if (kind === 'target_return')
    return annualizedRate ? new SafeDecimal(annualizedRate).times(100).minus(rate || '0') : undefined;
  // Otherwise, `kind` is "price_limit_bound", whose target is a distance from the market price.
  if (!isPositive(price)) return undefined;
  // When selling the base coin, a higher strike is farther from the market price; when buying it, a lower one.
  const difference = new SafeDecimal(strike).minus(priceAtPercent(dual_type, distance || '0', String(price)));
  return dual_type === DualCoinType.base ? difference : difference.negated();
};

/**
 * Selects the products to offer: each that is closer to the target than all earlier ones on the same side of it, so the closest
 * come last. Below the target, equally close ones are kept, too. `price` is the market price.
 */
export const pickClosestProducts = <Product extends Candidate>(
  kind: DCAutoSubOrderType,
  products: readonly Product[],
  inputs: Inputs,
  price: string | undefined,
): Product[] => {
  let closestAbove: SafeDecimal | undefined;
  let closestBelow: SafeDecimal | undefined;
  return products.filter((product) => {
    const surplus = surplusOf(kind, product, inputs, price);
    if (surplus === undefined) return false;
    if (surplus.lessThan(0)) {
      if (closestBelow && surplus.lessThan(closestBelow)) return false;
      closestBelow = surplus;
    } else {
      if (closestAbove && !surplus.lessThan(closestAbove)) return false;
      closestAbove = surplus;
    }
    return true;
  });
};
