/*
 * Feeds one product card from two sources: the newcomer product with its rate and the coupon in
 * use, and the quotas that tell whether it is sold out. Both are given the page's active state,
 * and the quotas also need a login.
 */
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { isSoldOut } from '@/earn/products/earnKinds';
import { useGetRiskArbitrageData as useNewcomerProduct } from '@/earn/products/newcomers';
import { earnQuotas } from '@/earn/products/productQueries';
import { quotaOf } from '@/earn/products/quotaOf';
import { CouponMark } from '@/earn/screens/coupons/CouponMark';
import { StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import { FSAProductCard } from './FSAProductCard';

/** The arbitrage product for new users on the home page. Empty if there is none. */
export default function NewcomerProduct() {
  const isActive = usePageActive();
  const { item: product, loading, inUsedCoupon, rate } = useNewcomerProduct(isActive);
  const isSignedIn = useIsLogin();
  // Nothing is requested for guests or while the page is inactive.
  const { data: quotas } = useQuery({
    ...earnQuotas(StakingModuleTag.fsArbitrageV2),
    enabled: isActive && isSignedIn,
  });
  // Waits for the product alone. Until quotas are there, `isSoldOut` below gets undefined instead
  // of a guess, so the card doesn't wait for them.
  if (loading) return <SkeletonCard height={150} />;
  if (!product) return null;
  const tag = StakingModuleTag.fsArbitrageV2;
  return (
    <FSAProductCard
      from="HomeFromNewBie"
      tag={tag}
      product={product}
      coupon={inUsedCoupon && <CouponMark tag={tag} product={product} coupon={inUsedCoupon} />}
      rate={rate}
      isSoldOut={quotas && isSoldOut(product, quotaOf(tag, product, quotas))}
    />
  );
}
