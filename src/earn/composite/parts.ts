import { earnKinds, type Limits, type Mine } from '@/earn/products/earnKinds';
import { type BonusCoupon, type EarnPart, StakingModuleTag, type UnclaimedProfit } from '@/earn/terms';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** One of the products over which a composite one spreads its money, and what of it is the user's. */
export interface Part {
  product: EarnPart;
  /** Each part is missing until it is known. */
  mine: Mine;
  unclaimed?: UnclaimedProfit;
  /** The one in use on it. */
  coupon?: BonusCoupon;
}

export const kind = earnKinds[StakingModuleTag.fsArbitrageV2];

export const limitsOf = ({ product, mine }: Part): { invest: Limits; redeem: Limits } =>
  kind.limits(product, mine);

/** Whether a part is not sold out: it takes at least its minimum. */
export const takesMoney = (part: Part): boolean => {
  const { min, max } = limitsOf(part).invest;
  return max.greaterThan(0) && max.greaterThanOrEqualTo(min);
};

export const heldOf = ({ mine }: Part): SafeDecimal => new SafeDecimal(orNaN(mine.holding?.amount));
export const isInvested = (part: Part): boolean => heldOf(part).greaterThan(0);

export const sumOf = (amounts: readonly Numeric[]): SafeDecimal => SafeDecimal.sum(0, ...amounts);
