import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { ProductReference } from './ProductPageConfig';

const openMoney = (subject: ProductReference, way: 'invest' | 'redeem') =>
  openLazySheet(() => import('./MoneySheet'), { ...subject, way });

export const openInvest = (subject: ProductReference) => openMoney(subject, 'invest');
export const openRedeem = (subject: ProductReference) => openMoney(subject, 'redeem');

export const openClaim = (subject: ProductReference) => openLazySheet(() => import('./ClaimSheet'), subject);
