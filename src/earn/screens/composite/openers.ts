import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { ProductReference } from '@/earn/screens/product/ProductPageConfig';
import type { BonusCoupon } from '@/earn/terms';

/** Opens the sheet that claims the profits of a portfolio's parts. */
export const openClaimParts = ({ productId }: ProductReference) =>
  openLazySheet(() => import('./FSACompositeProductClaimSheet'), { productId });

/** Opens the selection of the part that a coupon is applied to. */
export const openCouponPart = (props: { productId: string; coupon: BonusCoupon; onUsed?: () => void }) =>
  openLazySheet(() => import('./FSACompositeProductBonusSelectProductSheet'), props);
