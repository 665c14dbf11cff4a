import { openLazySheet } from '@/component/sheet/openLazySheet';

/** How a portfolio moved its money at a time. */
export const openRebalancing = (props: { productId: string; time: number; hasStaking: boolean }) =>
  openLazySheet(() => import('./FsaInvestPortfolioRebalancingInfoSheet'), props, 510);
