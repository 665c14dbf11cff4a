import { useState } from 'react';
import { useAccountInfo, useIsLogin } from '@/account/state/accountHooks';
import { useLoadingTrace } from '@/base/activity/useLoadingTrace';
import { usePageActive } from '@/base/activity/usePageActive';
import { PerfReportKey } from '@/base/report/PerfReportKey';
import { useLocale } from '@/base/texts/translate';
import { Carousel } from '@/component/layout/Carousel';
import { useQuery } from '@/network/query/useQuery';
import { propCoupon } from '@/rewards/bonuses/propTradingCoupon';
import { activityBanners } from './activityBanner';
import { CouponCard } from './CouponCard';
import { OfferCard } from './OfferCard';
import { SkeletonOffer } from './SkeletonOffer';

/** The offered coupon. It stays visible after the user collects it here, but is hidden if it was collected before. */
const useCoupon = (isActive: boolean) => {
  const enabled = useIsLogin() && isActive;
  const { data: coupon, isLoading } = useQuery({ ...propCoupon, enabled });
  const [offeredId, setOfferedId] = useState<string>();
  const { couponId } = coupon ?? {};
  if (couponId && !coupon?.isCollected && couponId !== offeredId) setOfferedId(couponId);
  const isShown = coupon && (!coupon.isCollected || couponId === offeredId);
  return { coupon: isShown ? coupon : undefined, isLoading };
};

/** Carousel with a coupon and the current banners. Renders nothing if there are none. */
export const HomeBanner = () => {
  const isActive = usePageActive();
  const app_lang = useLocale();
  const { userId, createTime } = useAccountInfo();
  const visitor = { isLogin: userId !== undefined, createTime, app_lang };
  const banners = useQuery({ ...activityBanners(visitor, userId), enabled: isActive });
  const { coupon, isLoading } = useCoupon(isActive);
  const isWaiting = isLoading || banners.isLoading;
  useLoadingTrace(PerfReportKey.HOME_BANNER_LOADING, isWaiting);
  // Wait for the coupon, as it comes first: loading it later would push away a banner that the user is reading.
  if (isWaiting) return <SkeletonOffer />;
  const slides = [
    ...(coupon ? [<CouponCard key="coupon" coupon={coupon} />] : []),
    ...(banners.data ?? []).map((banner) => (
      <OfferCard key={banner.id} offer={banner} activityId={banner.id} placement="home_banner" />
    )),
  ];
  if (!slides.length) return null;
  return (
    <Carousel isRunning={isActive} hasMarks>
      {slides}
    </Carousel>
  );
};
