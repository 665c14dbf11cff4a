/*
 * Puts the page for the selected pair together from the order form, the order book and, for
 * signed-in users, the notice and panel for their orders. The pair comes from the store, while
 * route params can request a side or a scroll to the top. A requested side is used once: it goes
 * to the form as a prop, and an effect then removes it from the route. The form has the pair as
 * its `key`, so choosing another pair mounts a new one.
 */
import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import CandlestickChart from 'lucide-react-native/icons/chart-candlestick';
import Settings from 'lucide-react-native/icons/settings-2';
import { useEffect, useRef, useState } from 'react';
import { type ScrollView, useWindowDimensions, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TapGuard } from '@/component/button/TapGuard';
import { FormScope } from '@/component/form/FormScope';
import { exchangeSymbolInfo } from '@/market/selection/selectedSymbols';
import { FuturesOrderBook } from '@/market/views/orderBook/FuturesOrderBook';
import { openPair } from '@/market/views/pair/openPair';
import { TradeSkeleton } from '@/market/views/placeholders/TradeSkeleton';
import type { TradeTabPages } from '@/order/tradePage';
import { UnansweredOrderNotice } from '@/order/views/UnansweredOrderNotice';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { SpotPanel } from '@/spot/screens/orders/SpotPanel';
import { openSpotTradingSettings } from '@/spot/screens/settings/openSpotTradingSettings';
import { MaintenanceLocation } from '@/wallet/notices/maintenance';
import { useMaintenanceView } from '@/wallet/views/useMaintenanceView';
import { SpotOrderForm } from './SpotOrderForm';
import { SpotPairPage } from './SpotPairPage';

/** In narrower windows, the order book is below the form. */
const narrowWidth = 300;

/** Manual spot trading: form, order book and open orders. `FuturesOrderBook` supports all pairs, despite its name. */
export default function SpotTradePage() {
  const style = useStyle(styles);
  const st = useStr();
  const isSignedIn = useIsLogin();
  const symbol = useSlice(exchangeSymbolInfo);
  const maintenance = useMaintenanceView(MaintenanceLocation.spot);
  const page = useRef<ScrollView>(null);
  // Such as a browser window at 200% zoom.
  const isNarrow = useWindowDimensions().width < narrowWidth;
  // Measured by `onHeadLayout` and used only as the position key of the book's `TapGuard`: a
  // header that grows from 60 to 100 changes the key from "60" to "100".
  const [headerHeight, setHeaderHeight] = useState(0);
  const { params } = useRoute<RouteProp<TradeTabPages, 'manual'>>();
  const navigation = useNavigation<NavigationProp<TradeTabPages, 'manual'>>();
  // Depends on the whole `params` object, so a new navigation with the same "top" scrolls again.
  // The ref is null while the skeleton shows.
  useEffect(() => {
    if (params?.scrollToPosition === 'top') page.current?.scrollTo({ y: 0, animated: false });
  }, [params]);
  // Held back until there is a pair, since the form isn't mounted before. Otherwise the effect
  // below would clear the side before a form could read it. With "SELL" in the route, the first
  // render with a pair passes "SELL" on; the effect then clears it, and its next run finds
  // undefined and stops.
  const requestedSide = symbol ? params?.side : undefined;
  useEffect(() => {
    // The form has selected it. From now on, the user's choice applies, also after a reload.
    if (requestedSide) navigation.setParams({ side: undefined });
  }, [requestedSide, navigation]);
  // Must stay below the hooks, which have to run in each render, with or without a pair.
  if (!symbol) return <TradeSkeleton kind="spot" />;
  return (
    <SpotPairPage
      ref={page}
      symbol={symbol}
      notice={maintenance && <View style={style.notice}>{maintenance}</View>}
      onHeadLayout={({ nativeEvent }) => setHeaderHeight(nativeEvent.layout.height)}
      actions={[
        {
          label: st('word_chart'),
          Icon: CandlestickChart,
          onPress: () => openPair(symbol),
        },
        { label: st('spot_page_settings'), Icon: Settings, onPress: () => openSpotTradingSettings(symbol) },
      ]}
    >
      <View style={isNarrow ? style.stacked : style.columns}>
        <FormScope subject={symbol.symbol}>
          <SpotOrderForm key={symbol.symbol} symbol={symbol} requestedSide={requestedSide} />
        </FormScope>
        <View style={!isNarrow && style.book}>
          <TapGuard
            // The book moves when the notices above it load, and then ignores taps for a moment.
            positionKey={String(headerHeight)}
          >
            <FuturesOrderBook symbol={symbol} height={360} />
          </TapGuard>
        </View>
      </View>
      {isSignedIn && (
        <>
          <UnansweredOrderNotice lockKey={spotFormLockKey(symbol.symbol)} />
          <SpotPanel symbol={symbol} />
        </>
      )}
    </SpotPairPage>
  );
}

/**
 * The book takes 40% of the row and the form, with `flex: 1`, the rest. In a window of 390, the
 * page's padding of 16 per side leaves 358: about 143 for the book, 12 for the gap and 203 for the
 * form. A width of exactly 300 still has columns; 299 is stacked.
 */
const styles = createStyles(() => ({
  // The page already has this margin.
  notice: { marginHorizontal: -16, marginBottom: -8 },
  stacked: { gap: 12 },
  columns: { flexDirection: 'row', gap: 12 },
  book: { width: '40%' },
}));
