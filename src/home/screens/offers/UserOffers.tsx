import { useIsShow } from '@/home/guide/useIsShow';
import HomeGuide from '@/home/screens/guide/HomeGuide';
import { HomeBanner } from './HomeBanner';
import { SkeletonOffer } from './SkeletonOffer';

/** Guide for newcomers, or else the current offers. */
export default function UserOffers() {
  const isGuided = useIsShow();
  if (isGuided === undefined) return <SkeletonOffer />;
  return isGuided ? <HomeGuide /> : <HomeBanner />;
}
