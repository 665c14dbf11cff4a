import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import type { ProductReference } from '@/earn/screens/product/ProductPageConfig';

/** Opens the sheet that claims the profits of a portfolio's parts. */
export const openClaimParts = ({ productId }: ProductReference) =>
  openLazySheet(() => import('./FSACompositeProductClaimSheet'), { productId });

/** Opens the selection of the part that a coupon is applied to. */
export const openCouponPart = (props: { productId: string; coupon: BonusCoupon; onUsed?: () => void }) =>
  openLazySheet(() => import('./FSACompositeProductBonusSelectProductSheet'), props);
