import { earnKinds, type Limits, type UserProduct } from '@/earn/products/earnKinds';
import { type BonusCoupon, type EarnPart, StakingModuleTag, type UnclaimedProfit } from '@/earn/terms';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** A product that a composite product invests in, with the user's share of it. */
export interface CompositePart {
  product: EarnPart;
  /** Fields are undefined while loading. */
  userProduct: UserProduct;
  unclaimed?: UnclaimedProfit;
  /** The coupon that is active on this part. */
  coupon?: BonusCoupon;
}

/** Rules and rates of arbitrage products: all parts are of this kind. */
export const kind = earnKinds[StakingModuleTag.fsArbitrageV2];

export const limitsOf = ({ product, userProduct }: CompositePart): { invest: Limits; redeem: Limits } =>
  kind.limits(product, userProduct);

/** Whether the remaining quota allows at least the minimum investment. */
export const acceptsInvestment = (part: CompositePart): boolean => {
  const { min, max } = limitsOf(part).invest;
  return max.greaterThan(0) && max.greaterThanOrEqualTo(min);
};

/** `NaN` until it is loaded. */
export const investedInPart = ({ userProduct }: CompositePart): SafeDecimal =>
  new SafeDecimal(orNaN(userProduct.holding?.amount));
export const hasInvestment = (part: CompositePart): boolean => investedInPart(part).greaterThan(0);

export const sumOf = (amounts: readonly Numeric[]): SafeDecimal => SafeDecimal.sum(0, ...amounts);

/**
 * Replaces the weights of a rebalanced portfolio by those of the user's money. They differ from a new investment until the next
 * rebalancing. Without an investment, or while it is unknown, the parts are returned as they are.
 */
export const withUserWeights = (parts: readonly CompositePart[]): readonly CompositePart[] => {
  const total = sumOf(parts.map(investedInPart));
  if (!total.greaterThan(0)) return parts;
  return parts.map((part) => ({
    ...part,
    product: { ...part.product, weight: investedInPart(part).div(total).toFixed() },
  }));
};
