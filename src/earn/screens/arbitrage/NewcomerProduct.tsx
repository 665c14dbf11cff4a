import { usePageActive } from '@/base/activity/usePageActive';
import { GhostCard } from '@/component/loading/GhostCard';
import { useGetRiskArbitrageData } from '@/earn/products/newcomers';
import { CouponMark } from '@/earn/screens/coupons/CouponMark';
import { StakingModuleTag } from '@/earn/terms';
import { FSAProductCard } from './FSAProductCard';

/** What newcomers alone can earn with, for the home page; nothing where there is none. */
export default function NewcomerProduct() {
  const { item, loading, inUsedCoupon, rate } = useGetRiskArbitrageData(usePageActive());
  if (loading) return <GhostCard height={88} />;
  if (!item) return null;
  const offer = { tag: StakingModuleTag.fsArbitrageV2, product: item };
  return (
    <FSAProductCard
      from="HomeFromNewBie"
      {...offer}
      coupon={inUsedCoupon && <CouponMark {...offer} coupon={inUsedCoupon} />}
      rate={rate}
    />
  );
}
