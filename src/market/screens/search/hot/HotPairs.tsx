import { usePageActive } from '@/base/activity/usePageActive';
import { FavHotSpotCoins } from './FavHotSpotCoins';
import { openPair } from '@/market/views/pair/openPair';

/** What others trade most, live, for pages of other areas. */
export default function HotPairs() {
  return <FavHotSpotCoins isLive={usePageActive()} onPress={openPair} />;
}
