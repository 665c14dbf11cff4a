import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { Subject } from './ProductFace';

const openMoney = (subject: Subject, way: 'invest' | 'redeem') =>
  openLazySheet(() => import('./MoneySheet'), { ...subject, way }, 350);

export const openInvest = (subject: Subject) => openMoney(subject, 'invest');
export const openRedeem = (subject: Subject) => openMoney(subject, 'redeem');

export const openClaim = (subject: Subject) => openLazySheet(() => import('./ClaimSheet'), subject, 410);
