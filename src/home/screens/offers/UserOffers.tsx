import { useIsShow } from '@/home/guide/useIsShow';
import HomeGuide from '@/home/screens/guide/HomeGuide';
import { GhostOffer } from './GhostOffer';
import { HomeBanner } from './HomeBanner';

/** For one user, as long as they are signed in. */
export default function UserOffers() {
  const isGuided = useIsShow();
  if (isGuided === undefined) return <GhostOffer />;
  return isGuided ? <HomeGuide /> : <HomeBanner />;
}
