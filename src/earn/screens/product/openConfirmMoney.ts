import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { EarnProduct, StakingModuleTag } from '../../terms';

interface Money {
  tag: StakingModuleTag;
  product: EarnProduct;
  way: 'invest' | 'redeem';
  amount: string;
  withProfit?: boolean;
  onConfirmed: () => void;
}
/** Shows once more what is about to happen, with what it costs, and asks for it. */
export const openConfirmMoney = (money: Money) =>
  openLazySheet(() => import('./ConfirmMoneySheet'), money, money.way === 'invest' ? 340 : 270);
