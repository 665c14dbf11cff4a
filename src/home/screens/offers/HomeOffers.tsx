import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { loadTexts } from '@/base/texts/loadTexts';
import { lazySection } from '@/component/loading/lazyView';
import { HomeGuide } from '@/home/screens/guide/HomeGuide';
import { GhostOffer } from './GhostOffer';

/** Guests wait for nothing that has to do with money. */
const UserOffers = lazySection(
  () => Promise.all([import('./UserOffers'), loadTexts('home/screens/offers/UserOffers')]),
  { name: 'home', fallback: <GhostOffer /> },
);

/** The guide for guests and newcomers, and for all others what is on now. */
export default function HomeOffers() {
  const userId = useAccountInfoUserId();
  return userId ? <UserOffers.View key={userId} /> : <HomeGuide />;
}
