import { arbitrageFace } from '@/earn/screens/arbitrage/arbitrageFace';
import { compositeFace } from '@/earn/screens/composite/compositeFace';
import { fixedFace } from '@/earn/screens/fixed/fixedFace';
import { stakingFace } from '@/earn/screens/staking/stakingFace';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { flexibleFace } from './flexibleFace';
import type { ProductFace } from './ProductFace';

/** Differences between the kinds on the product page. Typed as a complete record, so that a missing kind doesn't compile. */
const productPageConfigs: Record<StakingModuleTag | 'composite', ProductFace> = {
  fmFlexible: flexibleFace,
  staking: stakingFace,
  bitfinexFixedTrade: fixedFace,
  fsArbitrageV2: arbitrageFace,
  composite: compositeFace,
};

export const faceOf = (tag: StakingModuleTag, product: EarnProduct): ProductFace =>
  productPageConfigs[product.composite_products?.length ? 'composite' : tag];
