import { openLazySheet } from '@/component/sheet/openLazySheet';

/** Opens a sheet with the last rebalancing of a portfolio before `time` (milliseconds): its products' shares before and after. */
export const openRebalancing = (props: { productId: string; time: number; hasStaking: boolean }) =>
  openLazySheet(() => import('./FsaInvestPortfolioRebalancingInfoSheet'), props);
