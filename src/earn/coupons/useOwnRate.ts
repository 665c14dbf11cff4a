import { FsaProductCardAprDisplayMode, useProductCardAprDisplayMode } from '../products/earnSettings';
import { StakingModuleTag } from '../terms';
import { calcFsaApr, ownRate } from './ownRate';

/** Of arbitrage products, the exchange says which rate stands for them: that of the last day, or the one expected next. */
export const useOwnRate = (tag: StakingModuleTag, isActive = true) => {
  const mode = useProductCardAprDisplayMode(isActive && tag === StakingModuleTag.fsArbitrageV2);
  const isExpected = mode === FsaProductCardAprDisplayMode.expected_apr;
  return (...[product, coupons]: Parameters<typeof calcFsaApr>) => {
    if (!isExpected) return ownRate(tag, product, coupons);
    return product.product_funding_rate && calcFsaApr(product, coupons);
  };
};
