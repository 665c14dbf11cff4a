import { useIsShow } from '@/home/guide/useIsShow';
import { GhostOffer } from './GhostOffer';
import { HomeBanner } from './HomeBanner';
import { HomeGuide } from '@/home/screens/guide/HomeGuide';

/** For one user, as long as they are signed in. */
export default function UserOffers() {
  const isGuided = useIsShow();
  if (isGuided === undefined) return <GhostOffer />;
  return isGuided ? <HomeGuide /> : <HomeBanner />;
}
