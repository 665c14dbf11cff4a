import { openLazySheet } from '@/component/sheet/openLazySheet';

/** How a portfolio moved its money at a time. */
export const openRebalancing = (props: { productId: string; time: number }) =>
  openLazySheet(() => import('./FsaInvestPortfolioRebalancingInfoSheet'), props, 510);

interface CoinChoice {
  coins: readonly string[];
  chosen: string;
  onChoose: (coin: string) => void;
}

export const openCoinSelect = (props: CoinChoice) =>
  openLazySheet(() => import('./CoinSelectSheet'), props, '60%');
