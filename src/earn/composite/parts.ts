import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import type { Limits, UserProduct } from '@/earn/products/amountLimits';
import { earnKinds } from '@/earn/products/earnKinds';
import { type EarnPart, StakingModuleTag, type UnclaimedProfit } from '@/earn/terms';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** A part of a portfolio: one of the products that it invests in, with the user's share of it. */
export interface PortfolioPart {
  product: EarnPart;
  /** Fields are undefined while loading. */
  userProduct: UserProduct;
  unclaimed?: UnclaimedProfit;
  /** The coupon that is active on this part. */
  coupon?: BonusCoupon;
}

/** Rules and rates of arbitrage products. A portfolio has no other kinds of products. */
export const kind = earnKinds[StakingModuleTag.fsArbitrageV2];

export const limitsOf = ({ product, userProduct }: PortfolioPart): { invest: Limits; redeem: Limits } =>
  kind.limits(product, userProduct);

/** Whether the remaining quota allows at least the minimum investment. */
export const acceptsInvestment = (part: PortfolioPart): boolean => {
  const { min, max } = limitsOf(part).invest;
  return max.greaterThan(0) && max.greaterThanOrEqualTo(min);
};

/** `NaN` until it is loaded. */
export const investedInPart = ({ userProduct }: PortfolioPart): SafeDecimal =>
  new SafeDecimal(orNaN(userProduct.holding?.amount));
export const hasInvestment = (part: PortfolioPart): boolean => investedInPart(part).greaterThan(0);

export const sumOf = (amounts: readonly Numeric[]): SafeDecimal => SafeDecimal.sum(0, ...amounts);

/**
 * Replaces the weight of each part by its share of the money that the user has already invested. The original weights apply to
 * new investments, and to the user's money only after the next rebalancing. Without an investment, or while it is unknown, the
 * parts are returned as they are.
 */
export const withUserWeights = (parts: readonly PortfolioPart[]): readonly PortfolioPart[] => {
  const total = sumOf(parts.map(investedInPart));
  if (!total.greaterThan(0)) return parts;
  return parts.map((part) => ({
    ...part,
    product: { ...part.product, weight: investedInPart(part).div(total).toFixed() },
  }));
};
