import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { TradeSkeleton } from '@/market/views/placeholders/TradeSkeleton';
import { currentValueOf } from '@/network/store/currentValueOf';

/** Skeleton of the trade tab, with space for the tabs above the page. */
export const TradeTabSkeleton = () => {
  const { top } = useSafeAreaInsets();
  // Name of the page that the user selected last. If it was the conversion, the tab opens with spot. If the user hasn't selected
  // one yet, the page depends on the account, which is still loading: the skeleton then shows spot.
  const selectedTab = currentValueOf(LocalStorage.get(LocalStorageKey.KEY_APP_DEFAULT_TRADE_MANUAL_TAB));
  return (
    <View style={{ flex: 1, paddingTop: top + 48 }}>
      <TradeSkeleton kind={selectedTab === 'futures_perp' ? 'futures' : 'spot'} />
    </View>
  );
};
