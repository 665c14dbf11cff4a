import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { FavHotSpotCoins } from './FavHotSpotCoins';

/** What others trade most, live, for pages of other areas. */
export default function HotPairs() {
  return (
    <FavHotSpotCoins
      isLive={usePageActive()}
      onPress={(symbol) => navigate('CoinMarket', { symbol, pair: symbol.symbol })}
    />
  );
}
