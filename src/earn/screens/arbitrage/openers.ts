import { openLazySheet } from '@/component/sheet/openLazySheet';

/** Opens the last rebalancing of a portfolio before a time. */
export const openRebalancing = (props: { productId: string; time: number; hasStaking: boolean }) =>
  openLazySheet(() => import('./FsaInvestPortfolioRebalancingInfoSheet'), props);
