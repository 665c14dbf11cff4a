import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import { ifTradingAllowed } from '@/earn/screens/product/gates';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';

// The server accepts coupons from verified users only, as it does investments.

interface CouponToApply {
  coupon: BonusCoupon;
  tag: StakingModuleTag;
  /** Called after the coupon was applied. */
  onUsed?: () => void;
}

/** Opens the selection of the product that a coupon is applied to. */
export const openCouponTarget = (props: CouponToApply) =>
  void ifTradingAllowed(() => openLazySheet(() => import('./FMBonusCouponSelectionSheet'), props));

interface ProductWithCoupon {
  tag: StakingModuleTag;
  product: EarnProduct;
}

/** Opens the selection of the coupon to apply to a product. */
export const openCouponChoice = (props: ProductWithCoupon) =>
  void ifTradingAllowed(() => openLazySheet(() => import('./FSAProductBonusSelectionSheet'), props));
