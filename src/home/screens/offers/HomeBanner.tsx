import { useState } from 'react';
import { useAccountInfo, useIsLogin } from '@/account/state/accountHooks';
import { useLoadingTrace } from '@/base/activity/useLoadingTrace';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { Carousel } from '@/component/layout/Carousel';
import { activityBanners } from '@/home/offers/activityBanner';
import { propCoupon } from '@/home/offers/propTradingCoupon';
import { useQuery } from '@/network/query/useQuery';
import { PerfReportKey } from '@/network/report/PerfReportTool';
import { CouponCard } from './CouponCard';
import { OfferCard } from './OfferCard';
import { SkeletonOffer } from './SkeletonOffer';

/** The coupon that the user can collect. Who has just done so still sees it. */
const useCoupon = (isActive: boolean) => {
  const enabled = useIsLogin() && isActive;
  const { data: coupon, isLoading } = useQuery({ ...propCoupon, enabled });
  const [offered, offer] = useState<string>();
  const { couponId } = coupon ?? {};
  if (couponId && !coupon?.isCollected && couponId !== offered) offer(couponId);
  const isShown = coupon && (!coupon.isCollected || couponId === offered);
  return { coupon: isShown ? coupon : undefined, isLoading };
};

/** What the exchange offers its users now, one thing after the other; nothing where there is nothing. */
export const HomeBanner = () => {
  const isActive = usePageActive();
  const app_lang = useLocale();
  const { userId, createTime } = useAccountInfo();
  const reader = { isLogin: userId !== undefined, createTime, app_lang };
  const banners = useQuery({ ...activityBanners(reader, userId), enabled: isActive });
  const { coupon, isLoading } = useCoupon(isActive);
  const isWaiting = isLoading || banners.isLoading;
  useLoadingTrace(PerfReportKey.HOME_BANNER_LOADING, isWaiting);
  // The coupon comes first: it must not push away what is being read.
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
