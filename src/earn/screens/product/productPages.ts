import { navigate } from '@/base/route/navigation';
import type { StakingModuleTag } from '@/earn/terms';

/**
 * Route names by kind of product: savings, staking, arbitrage, and deposits with a fixed term. All of them open the same page.
 * Typed so that a missing kind doesn't compile.
 */
const productPages = {
  fmFlexible: 'FMDetailPage',
  staking: 'FMStakingDetailPage',
  fsArbitrageV2: 'FSArbitrageV2Deposit',
  bitfinexFixedTrade: 'BitfinexDepositPage',
} as const satisfies Record<StakingModuleTag, string>;
export type ProductPageName = (typeof productPages)[StakingModuleTag];

declare module '@/base/route/params' {
  interface RouteParams {
    FMDetailPage: { productId: string };
    FMStakingDetailPage: { productId: string };
    FSArbitrageV2Deposit: { productId: string };
    BitfinexDepositPage: { productId: string };
  }
}

export const productTags = Object.fromEntries(
  Object.entries(productPages).map(([tag, page]) => [page, tag]),
) as Record<ProductPageName, StakingModuleTag>;

export const openProduct = (tag: StakingModuleTag, productId: string) =>
  navigate(productPages[tag], { productId });
