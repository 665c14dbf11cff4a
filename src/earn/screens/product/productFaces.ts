import { arbitrageFace } from '@/earn/screens/arbitrage/arbitrageFace';
import { compositeFace } from '@/earn/screens/composite/compositeFace';
import { fixedFace } from '@/earn/screens/fixed/fixedFace';
import { stakingFace } from '@/earn/screens/staking/stakingFace';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { flexibleFace } from './flexibleFace';
import type { ProductFace } from './ProductFace';

/** What each kind adds to the product page. A forgotten one does not compile. */
const productFaces: Record<StakingModuleTag | 'composite', ProductFace> = {
  fmFlexible: flexibleFace,
  staking: stakingFace,
  bitfinexFixedTrade: fixedFace,
  fsArbitrageV2: arbitrageFace,
  composite: compositeFace,
};

export const faceOf = (tag: StakingModuleTag, product: EarnProduct): ProductFace =>
  productFaces[product.composite_products?.length ? 'composite' : tag];
