import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { ProductReference } from './ProductPageConfig';

const openMoneySheet = (subject: ProductReference, operation: 'invest' | 'redeem') =>
  openLazySheet(() => import('./MoneySheet'), { ...subject, operation });

export const openInvest = (subject: ProductReference) => openMoneySheet(subject, 'invest');
export const openRedeem = (subject: ProductReference) => openMoneySheet(subject, 'redeem');

export const openClaim = (subject: ProductReference) => openLazySheet(() => import('./ClaimSheet'), subject);
