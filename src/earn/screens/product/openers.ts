import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { ProductReference } from './ProductPageConfig';

const openMoneySheet = (subject: ProductReference, operation: 'invest' | 'redeem') =>
  openLazySheet(() => import('./MoneySheet'), { ...subject, operation });

export const openInvest = (subject: ProductReference) => openMoneySheet(subject, 'invest');
export const openRedeem = (subject: ProductReference) => openMoneySheet(subject, 'redeem');

/** Opens the sheet that pays out the unclaimed profit of an investment. */
export const openClaim = (subject: ProductReference) => openLazySheet(() => import('./ClaimSheet'), subject);
