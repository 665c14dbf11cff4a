import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { Subject } from '@/earn/screens/product/ProductFace';
import type { BonusCoupon } from '@/earn/terms';

/** Collects the profits of some parts of a composite product, or of all. */
export const openClaimParts = ({ productId }: Subject) =>
  openLazySheet(() => import('./FSACompositeProductClaimSheet'), { productId }, 500);

/** A coupon raises the rate of one part: which? */
export const openCouponPart = (props: { productId: string; coupon: BonusCoupon; onUsed?: () => void }) =>
  openLazySheet(() => import('./FSACompositeProductBonusSelectProductSheet'), props, 520);
