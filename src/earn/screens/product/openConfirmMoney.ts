import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { MoneyToConfirm } from './ConfirmMoneySheet';

/** Opens the confirmation of an investment or a redemption. */
export const openConfirmMoney = (transaction: MoneyToConfirm) =>
  openLazySheet(() => import('./ConfirmMoneySheet'), transaction);
