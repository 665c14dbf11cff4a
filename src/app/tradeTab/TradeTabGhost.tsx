import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { TradeGhost } from '@/market/views/waiting/TradeGhost';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { readNow } from '@/network/store/readNow';

/** Stands where the trade tab will be, and leaves room for the choice between spot and futures above the page. */
export const TradeTabGhost = () => {
  const { top } = useSafeAreaInsets();
  // Most who have never chosen begin with spot.
  const last = readNow(LocalStorage.get(LocalStorageKey.KEY_APP_DEFAULT_TRADE_MANUAL_TAB));
  return (
    <View style={{ flex: 1, paddingTop: top + 48 }}>
      <TradeGhost kind={last === 'futures_perp' ? 'futures' : 'spot'} />
    </View>
  );
};
