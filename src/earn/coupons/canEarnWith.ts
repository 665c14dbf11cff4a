import { isSoldOut } from '@/earn/products/earnKinds';
import { holdingOf } from '@/earn/products/holdingOf';
import { quotaOf } from '@/earn/products/quotaOf';
import type { EarnBalance, EarnProduct, ProductQuota, StakingModuleTag } from '@/earn/terms';

interface UserData {
  holdings: ReadonlyMap<string, EarnBalance>;
  quotas: ReadonlyMap<string, ProductQuota>;
}

/** Whether the user has money in a product, or can invest in it. A coupon would be wasted on others. */
export const canEarnWith = (tag: StakingModuleTag, product: EarnProduct, { holdings, quotas }: UserData) =>
  !isSoldOut(product, quotaOf(tag, product, quotas)) || Number(holdingOf(product, holdings).amount) !== 0;
