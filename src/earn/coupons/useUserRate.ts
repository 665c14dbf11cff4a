import { earnKinds } from '@/earn/products/earnKinds';
import { FsaProductCardAprDisplayMode, useProductCardAprDisplayMode } from '@/earn/products/earnSettings';
import type { StakingModuleTag } from '@/earn/terms';
import { calcFsaApr, userRateOf } from './userRateOf';

/**
 * Returns a function for the yearly rate of a product with its coupons, as a fraction. Undefined if unknown. For arbitrage
 * products (`hasExpectedRate`), a server setting selects the rate of the last day or the expected one.
 *
 * `isActive`: whether the page is visible. The setting is only loaded then. Until it is loaded, the rate of the last day is
 * returned.
 */
export const useUserRate = (tag: StakingModuleTag, isActive = true) => {
  const mode = useProductCardAprDisplayMode(isActive && earnKinds[tag].hasExpectedRate === true);
  const isExpected = mode === FsaProductCardAprDisplayMode.expected_apr;
  return (...args: Parameters<typeof calcFsaApr>) => {
    const [product] = args;
    if (!isExpected) return userRateOf(tag, ...args);
    // Without funding data, the expected rate is unknown.
    return product.product_funding_rate && calcFsaApr(...args);
  };
};
