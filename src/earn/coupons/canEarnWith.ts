import { isFsaVipProduct } from '@/earn/products/attributes';
import { isSoldOut } from '@/earn/products/earnKinds';
import { holdingOf } from '@/earn/products/holdingOf';
import { quotaOf } from '@/earn/products/quotaOf';
import type { EarnBalance, EarnProduct, ProductQuota, StakingModuleTag } from '@/earn/terms';

interface UserData {
  holdings: ReadonlyMap<string, EarnBalance>;
  quotas: ReadonlyMap<string, ProductQuota>;
  /** Other users can't invest in VIP products. */
  isVip: boolean;
}

/** Whether the user has money in a product, or can invest in it. A coupon would be wasted on others. */
export const canEarnWith = (
  tag: StakingModuleTag,
  product: EarnProduct,
  { holdings, quotas, isVip }: UserData,
): boolean => {
  // An unknown amount can be above 0.
  const mayHaveMoney = Number(holdingOf(product, holdings).amount) !== 0;
  if (mayHaveMoney) return true;
  const isOpenToUser = isVip || !isFsaVipProduct(product);
  return isOpenToUser && !isSoldOut(product, quotaOf(tag, product, quotas));
};
