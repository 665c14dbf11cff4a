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
 * Shortens a list of products, sorted best first: a product is only worth offering if it is closer to the user's target than all
 * better ones. Products that reach the target are compared separately from those that fall short of it. For example, with a target
 * of 10%, rates of 15, 12, 13, 8, 9 and 7% leave 15, 12, 8 and 9%. So on each side of the target, the closest comes last. `price` is
 * the market price.
 */
export const pickClosestProducts = <Product extends Candidate>(
  kind: DCAutoSubOrderType,
  products: readonly Product[],
  inputs: Inputs,
  price: string | undefined,
): Product[] => {
  let smallestSurplus: SafeDecimal | undefined;
  let smallestShortfall: SafeDecimal | undefined;
  return products.filter((product) => {
    const surplus = surplusOf(kind, product, inputs, price);
    if (surplus === undefined) return false;
    const hasReachedTarget = !surplus.lessThan(0);
    if (hasReachedTarget) {
      // Of equally close products, only the first is kept.
      if (smallestSurplus && !surplus.lessThan(smallestSurplus)) return false;
      smallestSurplus = surplus;
    } else {
      const shortfall = surplus.negated();
      // Here, equally close products are all kept.
      if (smallestShortfall && shortfall.greaterThan(smallestShortfall)) return false;
      smallestShortfall = shortfall;
    }
    return true;
  });
};
