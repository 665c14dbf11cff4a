import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { type ScrollView, View } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TapGuard } from '@/component/button/TapGuard';
import { FormScope } from '@/component/form/FormScope';
import { notifyScrolled } from '@/component/layout/onScreen';
import { FormScroll } from '@/component/page/FormScroll';
import { FuturesDurationReporter } from '@/futures/open/durationReporter';
import { FuturesDefaultCreateOrderDataContext } from '@/futures/pair/orderTemplate';
import { ChartSection } from '@/futures/screens/components/ChartSection';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { OneClickInvitation } from '@/futures/screens/oneClick/OneClickInvitation';
import { FuturesOrderBook } from '@/market/views/orderBook/FuturesOrderBook';
import { MarketNotice } from '@/market/views/placeholders/MarketNotice';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { TradeSkeleton } from '@/market/views/placeholders/TradeSkeleton';
import { report } from '@/network/report/analytics';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import type { TradeTabPages } from '@/order/tradePage';
import { MaintenanceLocation } from '@/wallet/notices/maintenance';
import { useMaintenanceView } from '@/wallet/views/useMaintenanceView';
import { PairBar } from './PairBar';
import { TradeForm } from './TradeForm';
import { TradePagePositions } from './TradePagePositions';
import { useSelectFutureSymbol } from './useSelectFutureSymbol';

/**
 * The futures tab of the trade page. From top to bottom: the pair with its chart, the order form beside the order book, and the
 * user's positions. Other pages can open it with initial values for the form, or scrolled to the positions.
 */
export default function FuturesTradePage() {
  const isActive = usePageFocused();
  const hasAccount = useHasFuturesAccount();
  const style = useStyle(styles);
  const symbol = useSelectFutureSymbol();
  const maintenance = useMaintenanceView(MaintenanceLocation.futures);
  /** Height of the order form, which the order book beside it fills. */
  const [height, setHeight] = useState(400);
  /** Height of the content above the form, which changes when notices load. */
  const [headerHeight, setHeaderHeight] = useState(0);
  const page = useRef<ScrollView>(null);
  /** Undefined until the positions are rendered. */
  const positionsOffset = useRef<number>(undefined);
  /** A link has requested the positions before they were rendered. */
  const isScrollPending = useRef(false);
  const { params } = useRoute<RouteProp<TradeTabPages, 'futures_perp'>>();
  const navigation = useNavigation<NavigationProp<TradeTabPages, 'futures_perp'>>();
  useEffect(() => {
    const scrollOffsets = { top: 0, positions: positionsOffset.current };
    const y = params?.scrollToPosition && scrollOffsets[params.scrollToPosition];
    if (y !== undefined) page.current?.scrollTo({ y, animated: false });
    isScrollPending.current = params?.scrollToPosition === 'positions' && y === undefined;
    // `sourceType`: the tab to select below the form.
    if (params?.sourceType) SetAppPreferences('futuresListTab', params.sourceType);
  }, [params]);
  useEffect(() => {
    if (!isActive) return undefined;
    // Reports for how long the page was open.
    FuturesDurationReporter.register();
    return FuturesDurationReporter.unregister;
  }, [isActive]);
  // The page can be opened with a template: initial values of the form, from a shared or copied order of `templatePair`.
  const { futuresDefaultCreateOrderData: template = null, symbol: templatePair } = params ?? {};
  const isTemplateOutdated = template !== null && symbol !== null && symbol.symbol !== templatePair;
  useEffect(() => {
    // Removed once the user selects another pair: on return to `templatePair`, its prices would be outdated.
    if (isTemplateOutdated) navigation.setParams({ futuresDefaultCreateOrderData: undefined });
  }, [isTemplateOutdated, navigation]);
  if (!symbol) return <TradeSkeleton kind="futures" />;
  return (
    <>
      <FormScroll
        ref={page}
        scrollEventThrottle={100}
        onScroll={notifyScrolled}
        // The positions can take seconds to load. The page must not move once the user has started to use it.
        onTouchStart={() => {
          isScrollPending.current = false;
        }}
        onContentSizeChange={notifyScrolled}
        contentContainerStyle={style.page}
      >
        <View style={style.header} onLayout={({ nativeEvent }) => setHeaderHeight(nativeEvent.layout.height)}>
          <PairBar symbol={symbol} />
          {maintenance}
          <MarketNotice symbol={symbol} />
          <ChartSection symbol={symbol} onUnfold={() => report('trade_mini_kline')} />
        </View>
        <View style={style.columns}>
          <View style={style.form} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
            <FuturesDefaultCreateOrderDataContext value={isTemplateOutdated ? null : template}>
              <FormScope subject={symbol.symbol}>
                <TradeForm symbol={symbol} />
              </FormScope>
            </FuturesDefaultCreateOrderDataContext>
          </View>
          <View style={style.book}>
            <TapGuard
              // When the content above changes its height, the book moves, and ignores taps for a moment.
              positionKey={`${headerHeight}/${height}`}
            >
              <FuturesOrderBook symbol={symbol} height={height} />
            </TapGuard>
          </View>
        </View>
        <TradePagePositions
          // The list waits some seconds for the one-click positions, to show them first. That wait starts when it is mounted, so it
          // is mounted anew after signing in.
          key={String(hasAccount)}
          symbol={symbol}
          isActive={isActive}
          onPlace={(y) => {
            positionsOffset.current = y;
            if (isScrollPending.current) page.current?.scrollTo({ y, animated: false });
            isScrollPending.current = false;
          }}
        />
        <OneClickInvitation symbol={symbol} isActive={isActive} />
      </FormScroll>
      <StreamNotice />
    </>
  );
}

const styles = createStyles((t) => ({
  page: { flexGrow: 1, gap: 8, paddingBottom: 24, backgroundColor: t.bg },
  header: { gap: 8 },
  columns: { paddingHorizontal: 16, flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  form: { flex: 4, minWidth: 0 },
  // Wide enough for the column titles on the narrowest phones.
  book: { flex: 3, minWidth: 0 },
}));
