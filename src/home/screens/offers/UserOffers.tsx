import { useIsShow } from '@/home/guide/useIsShow';
import HomeGuide from '@/home/screens/guide/HomeGuide';
import { HomeBanner } from './HomeBanner';
import { SkeletonOffer } from './SkeletonOffer';

/** For one user, as long as they are signed in. */
export default function UserOffers() {
  const isGuided = useIsShow();
  if (isGuided === undefined) return <SkeletonOffer />;
  return isGuided ? <HomeGuide /> : <HomeBanner />;
}
