import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
  coupon: BonusCoupon;
}

/** Opens the details of the active coupon of a product. */
export const openCouponInUse = (props: Props) => openLazySheet(() => import('./FSABonusProfitSheet'), props);
