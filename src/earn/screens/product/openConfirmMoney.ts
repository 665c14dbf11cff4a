import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { MoneyToConfirm } from './ConfirmMoneySheet';

/** Shows once more what is about to happen, with what it costs, and asks for it. */
export const openConfirmMoney = (money: MoneyToConfirm) =>
  openLazySheet(() => import('./ConfirmMoneySheet'), money, money.way === 'invest' ? 340 : 270);
