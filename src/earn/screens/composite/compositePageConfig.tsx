import { navigate } from '@/base/route/navigation';
import { calcFsaApr } from '@/earn/coupons/userRateOf';
import { isProductCompositeAndIncludeStakingRewards } from '@/earn/products/attributes';
import { arbitrageRecords } from '@/earn/screens/arbitrage/arbitragePageConfig';
import { arbitrageRateTitle, titleWithCoupon } from '@/earn/screens/arbitrage/rateTitles';
import type { ProductPageConfig } from '@/earn/screens/product/ProductPageConfig';
import { percentText } from '@/earn/views/percentText';
import { FSACompositeProductPage } from './FSACompositeProductPage';
import { openClaimParts } from './openers';

/** Page of portfolios, which consist of several products ("parts"). Users invest and redeem by part, on other pages. */
export const compositePageConfig: ProductPageConfig = {
  title: ({ product_name }) => product_name,
  rateTitle: arbitrageRateTitle,
  // Rows without a value are hidden.
  facts: (product, { st, num, coupons }) => [
    {
      title: titleWithCoupon(st('fsa_composite_next_rate'), product, { st, coupons }),
      value: percentText(calcFsaApr(product, coupons), num),
    },
    {
      title: st('earn_portfolio_further'),
      value: isProductCompositeAndIncludeStakingRewards(product)
        ? st('earn_portfolio_staking_rewards')
        : undefined,
    },
  ],
  // Despite its name, only the list of parts within the page.
  Cards: FSACompositeProductPage,
  records: arbitrageRecords,
  requiresIdentityCheck: true,
  invest: ({ productId }) => navigate('FSACompositeProductInvestPage', { productId }),
  redeem: ({ productId }) => navigate('FSACompositeProductRedeemSelectPage', { productId }),
  claim: openClaimParts,
};
