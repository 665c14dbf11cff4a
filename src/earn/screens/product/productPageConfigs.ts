import { arbitragePageConfig } from '@/earn/screens/arbitrage/arbitragePageConfig';
import { compositePageConfig } from '@/earn/screens/composite/compositePageConfig';
import { fixedPageConfig } from '@/earn/screens/fixed/fixedPageConfig';
import { stakingPageConfig } from '@/earn/screens/staking/stakingPageConfig';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { flexiblePageConfig } from './flexiblePageConfig';
import type { ProductPageConfig } from './ProductPageConfig';

/** Differences between the kinds on the product page. Typed as a complete record, so that a missing kind doesn't compile. */
const productPageConfigs: Record<StakingModuleTag | 'composite', ProductPageConfig> = {
  fmFlexible: flexiblePageConfig,
  staking: stakingPageConfig,
  bitfinexFixedTrade: fixedPageConfig,
  fsArbitrageV2: arbitragePageConfig,
  composite: compositePageConfig,
};

/** Products that consist of several others have a page of their own, whatever their tag. */
export const pageConfigOf = (tag: StakingModuleTag, product: EarnProduct): ProductPageConfig =>
  productPageConfigs[product.composite_products?.length ? 'composite' : tag];
