import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { BonusCoupon, EarnProduct, StakingModuleTag } from '@/earn/terms';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
  coupon: BonusCoupon;
}

/** What the coupon in use on a product does. */
export const openCouponInUse = (props: Props) =>
  openLazySheet(() => import('./FSABonusProfitSheet'), props, 500);
