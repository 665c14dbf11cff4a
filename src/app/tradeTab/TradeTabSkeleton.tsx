import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { TradeSkeleton } from '@/market/views/waiting/TradeSkeleton';
import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';

/** Stands where the trade tab will be, and leaves room for the choice between spot and futures above the page. */
export const TradeTabSkeleton = () => {
  const { top } = useSafeAreaInsets();
  // Most who have never chosen begin with spot.
  const last = currentValueOf(LocalStorage.get(LocalStorageKey.KEY_APP_DEFAULT_TRADE_MANUAL_TAB));
  return (
    <View style={{ flex: 1, paddingTop: top + 48 }}>
      <TradeSkeleton kind={last === 'futures_perp' ? 'futures' : 'spot'} />
    </View>
  );
};
