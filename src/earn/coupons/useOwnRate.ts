import { earnKinds } from '@/earn/products/earnKinds';
import { FsaProductCardAprDisplayMode, useProductCardAprDisplayMode } from '@/earn/products/earnSettings';
import type { StakingModuleTag } from '@/earn/terms';
import { calcFsaApr, ownRate } from './ownRate';

/** Of some kinds, the exchange says which rate stands for them: that of the last day, or the one expected next. */
export const useOwnRate = (tag: StakingModuleTag, isActive = true) => {
  const mode = useProductCardAprDisplayMode(isActive && earnKinds[tag].hasNextRate === true);
  const isExpected = mode === FsaProductCardAprDisplayMode.expected_apr;
  return (...[product, coupons]: Parameters<typeof calcFsaApr>) => {
    if (!isExpected) return ownRate(tag, product, coupons);
    return product.product_funding_rate && calcFsaApr(product, coupons);
  };
};
