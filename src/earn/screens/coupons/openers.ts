import { openLazySheet } from '@/component/sheet/openLazySheet';
import { whenAllowed } from '@/earn/screens/product/gates';
import type { BonusCoupon, EarnProduct, StakingModuleTag } from '@/earn/terms';

// The service takes coupons from verified users only, as it does money.

interface Target {
  coupon: BonusCoupon;
  tag: StakingModuleTag;
  onUsed?: () => void;
}

/** A coupon raises the rate of one product: which? */
export const openCouponTarget = (props: Target) =>
  void whenAllowed(() => openLazySheet(() => import('./FMBonusCouponSelectionSheet'), props, 468));

interface Raised {
  tag: StakingModuleTag;
  product: EarnProduct;
}

/** Which of the user's coupons shall raise the rate of a product? */
export const openCouponChoice = (props: Raised) =>
  void whenAllowed(() => openLazySheet(() => import('./FSAProductBonusSelectionSheet'), props, 520));
