import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { EarnProduct } from '../../terms';
import type { Subject } from './ProductFace';

// The sheets in which money goes into a product, comes back, and profit is collected.

const openMoney = (subject: Subject, way: 'invest' | 'redeem') =>
  openLazySheet(() => import('./MoneySheet'), { ...subject, way }, 350);

export const openInvest = (subject: Subject) => openMoney(subject, 'invest');
export const openRedeem = (subject: Subject) => openMoney(subject, 'redeem');

interface Money {
  tag: Subject['tag'];
  product: EarnProduct;
  way: 'invest' | 'redeem';
  amount: string;
  withProfit?: boolean;
  onConfirmed: () => void;
}
/** Shows once more what is about to happen, with what it costs, and asks for it. */
export const openConfirmMoney = (money: Money) =>
  openLazySheet(() => import('./ConfirmMoneySheet'), money, money.way === 'invest' ? 340 : 270);

export const openClaim = (subject: Subject) => openLazySheet(() => import('./ClaimSheet'), subject, 410);
