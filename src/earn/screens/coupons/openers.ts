import { openLazySheet } from '@/component/sheet/openLazySheet';
import { ifTradingAllowed } from '@/earn/screens/product/gates';
import type { BonusCoupon, EarnProduct, StakingModuleTag } from '@/earn/terms';

// The server accepts coupons from verified users only, as it does investments.

interface Target {
  coupon: BonusCoupon;
  tag: StakingModuleTag;
  onUsed?: () => void;
}

/** Opens the selection of the product that a coupon is applied to. */
export const openCouponTarget = (props: Target) =>
  void ifTradingAllowed(() => openLazySheet(() => import('./FMBonusCouponSelectionSheet'), props));

interface Raised {
  tag: StakingModuleTag;
  product: EarnProduct;
}

/** Opens the selection of the coupon to apply to a product. */
export const openCouponChoice = (props: Raised) =>
  void ifTradingAllowed(() => openLazySheet(() => import('./FSAProductBonusSelectionSheet'), props));
