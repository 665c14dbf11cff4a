import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import CandlestickChart from 'lucide-react-native/icons/chart-candlestick';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import Settings from 'lucide-react-native/icons/settings-2';
import { useEffect, useRef, useState } from 'react';
import { type ScrollView, Text, View } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TapGuard } from '@/component/button/TapGuard';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormScope } from '@/component/form/FormScope';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { notifyScrolled } from '@/component/layout/onScreen';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { FormScroll } from '@/component/page/FormScroll';
import { TagView } from '@/component/text/TagView';
import { useActiveOrderList } from '@/futures/oneClick/orderLists';
import { FuturesDurationReporter } from '@/futures/open/durationReporter';
import { futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import { openingLockKey } from '@/futures/open/oneClick/openOneClick';
import { usePropTradingType } from '@/futures/open/useInvestmentSource';
import { FuturesDefaultCreateOrderDataContext } from '@/futures/pair/orderTemplate';
import { ChartSection } from '@/futures/screens/components/ChartSection';
import { DemoTag } from '@/futures/screens/components/DemoTag';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { OneClickInvitation } from '@/futures/screens/oneClick/OneClickInvitation';
import { OneClickPositions } from '@/futures/screens/oneClick/position/OneClickPositions';
import { useIsOneClick } from '@/futures/screens/oneClick/useIsOneClick';
import { PositionsPanel } from '@/futures/screens/positions/PositionsPanel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isCMOrCoinByCoinSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { futuresMenuOf } from '@/market/tags/futuresMenuOf';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { FuturesOrderBook } from '@/market/views/orderBook/FuturesOrderBook';
import { changeColor } from '@/market/views/pair/changeColor';
import { marketKindOf } from '@/market/views/pair/marketKinds';
import { openPair } from '@/market/views/pair/openPair';
import { PairName } from '@/market/views/pair/PairName';
import { MarketNotice } from '@/market/views/placeholders/MarketNotice';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { TradeSkeleton } from '@/market/views/placeholders/TradeSkeleton';
import { report } from '@/network/report/analytics';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import type { TradeTabPages } from '@/order/tradePage';
import { UnansweredOrderNotice } from '@/order/views/UnansweredOrderNotice';
import { MaintenanceLocation } from '@/wallet/notices/maintenance';
import { useMaintenanceView } from '@/wallet/views/useMaintenanceView';
import { presentTradeMorePanel } from './presentTradeMorePanel';
import { TradeForm } from './TradeForm';
import { useSelectFutureSymbol } from './useSelectFutureSymbol';

interface PairProps {
  symbol: ExchangeSymbol;
  isActive: boolean;
}

/** The tab of the pair picker that contains the pair. */
const pickerTabOf = (symbol: ExchangeSymbol) => {
  if (USStocksTokenUtils.isUSStocksTokenFuture(symbol)) return 'FUTURE_US_STOCK_TOKEN';
  if (SymbolUtils.isFuturesCMSymbol(symbol)) return 'FUTURE_COIN_STANDARD';
  return isCMOrCoinByCoinSymbol(symbol.symbol) ? 'FUTURE_COINCOIN' : 'FUTURE_PERPETUAL_USDT';
};

const PairBar = ({ symbol }: Pick<PairProps, 'symbol'>) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const theme = useTheme();
  const { accent } = theme;
  const displayedPair = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const change = useDisplayedTicker(symbol)?.changePercent;
  // Type of the user's prop trading, which is trading with funds of the exchange. Undefined for all other users.
  const type = usePropTradingType(useHasFuturesAccount());
  return (
    <View style={style.bar}>
      <View role="heading" aria-level={1} style={style.heading}>
        <TouchableOpacity
          aria-label={`${st('futures_page_choose')}: ${displayedPair.baseDisplay}/${displayedPair.quoteDisplay}`}
          onPress={() => {
            startTiming();
            // Only `symbolPicker` lists the pairs for prop trading. "PREP" is the id of this page.
            if (type)
              navigate('symbolPicker', {
                pickFutures: true,
                enableMaxLeverage: true,
                from: 'PREP',
                type,
                tab: pickerTabOf(symbol),
              });
            else
              navigate('DynamicSymbolPicker', {
                menuType: 'perp_main',
                enableMaxLeverage: true,
                secondMenuId: futuresMenuOf(symbol),
                from: 'PREP',
              });
          }}
          style={style.pair}
        >
          <View style={style.names}>
            <PairName
              coin={displayedPair.baseDisplay}
              quote={displayedPair.quoteDisplay}
              coinStyle={style.name}
            />
            <View style={style.tags}>
              {marketKindOf(symbol) === 'coinMargined' && <TagView>{st('picker_coin_m')}</TagView>}
              <DemoTag {...symbol} />
            </View>
          </View>
          <ChevronDown size={16} color={accent} />
        </TouchableOpacity>
      </View>
      <Text style={[style.change, { color: changeColor(change, theme) }]}>
        {change === undefined
          ? '--'
          : num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' })}
      </Text>
      <TouchableOpacity
        aria-label={st('futures_page_chart')}
        onPress={() => {
          report('trade_kline_click');
          openPair(symbol);
        }}
        style={[style.icon, style.first]}
      >
        <CandlestickChart size={20} color={accent} />
      </TouchableOpacity>
      <TouchableOpacity
        aria-label={st('futures_more')}
        onPress={() => presentTradeMorePanel(symbol)}
        style={style.icon}
      >
        <Settings size={20} color={accent} />
      </TouchableOpacity>
    </View>
  );
};

/** Milliseconds that the manual positions wait for the one-click positions above them. */
const waitLimit = 3000;

/**
 * Placement of the one-click positions: above the manual ones, or below if they load much later. Undefined until decided.
 * `isChosen`: the pair has the one-click form, so they are always above.
 */
const useOneClickPlacement = (isChosen: boolean, isActive: boolean): 'above' | 'below' | undefined => {
  const hasAccount = useHasFuturesAccount();
  const isKnown = useActiveOrderList(undefined, isActive && hasAccount) !== undefined;
  const { isLate } = useLoadTimeout(waitLimit);
  const [placement, setPlacement] = useState<'above' | 'below'>();
  if (!placement && (isKnown || isLate)) setPlacement(isKnown ? 'above' : 'below');
  return isChosen || !hasAccount ? 'above' : placement;
};

/**
 * All positions of the user. Late data never moves what is already visible. `onPlace` receives the vertical offset of the manual
 * positions, which links to this page can scroll to.
 */
const Positions = ({ symbol, isActive, onPlace }: PairProps & { onPlace: (y: number) => void }) => {
  const style = useStyle(styles);
  /** The pair has the one-click form, so the one-click positions come first. */
  const isChosen = useIsOneClick(symbol);
  const placement = useOneClickPlacement(isChosen, isActive);
  if (!placement) return <SkeletonRows hasIcons={false} count={3} />;
  const oneClick = (
    <>
      <UnansweredOrderNotice lockKey={openingLockKey(symbol.symbol)} style={style.unansweredNotice} />
      <OneClickPositions isChosen={isChosen} isActive={isActive} />
    </>
  );
  return (
    <>
      {placement === 'above' && oneClick}
      <View onLayout={({ nativeEvent }) => onPlace(nativeEvent.layout.y)}>
        <UnansweredOrderNotice lockKey={futuresOrderLockKey(symbol.symbol)} style={style.unansweredNotice} />
        <PositionsPanel symbol={symbol.symbol} isActive={isActive} isOneClick={isChosen} />
      </View>
      {placement === 'below' && oneClick}
    </>
  );
};

/** The futures tab of the trade page: the order form beside the order book. */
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
  const positionsOffset = useRef(0);
  const { params } = useRoute<RouteProp<TradeTabPages, 'futures_perp'>>();
  const navigation = useNavigation<NavigationProp<TradeTabPages, 'futures_perp'>>();
  useEffect(() => {
    const scrollOffsets = { top: 0, positions: positionsOffset.current };
    if (params?.scrollToPosition)
      page.current?.scrollTo({ y: scrollOffsets[params.scrollToPosition], animated: false });
    // `sourceType`: the tab to select below the form.
    if (params?.sourceType) SetAppPreferences('futuresListTab', params.sourceType);
  }, [params]);
  useEffect(() => {
    if (!isActive) return undefined;
    FuturesDurationReporter.register();
    return FuturesDurationReporter.unregister;
  }, [isActive]);
  // Initial values of the form, from a shared or copied order, and the pair that they are for.
  const { futuresDefaultCreateOrderData: order = null, symbol: orderedPair } = params ?? {};
  const isTemplateOutdated = order !== null && symbol !== null && symbol.symbol !== orderedPair;
  useEffect(() => {
    // Prices of an order template are outdated when the user returns to its pair later.
    if (isTemplateOutdated) navigation.setParams({ futuresDefaultCreateOrderData: undefined });
  }, [isTemplateOutdated, navigation]);
  if (!symbol) return <TradeSkeleton kind="futures" />;
  return (
    <>
      <FormScroll
        ref={page}
        scrollEventThrottle={100}
        onScroll={notifyScrolled}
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
            <FuturesDefaultCreateOrderDataContext value={isTemplateOutdated ? null : order}>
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
        <Positions
          // Remounted after signing in, to restart the wait for one-click positions.
          key={String(hasAccount)}
          symbol={symbol}
          isActive={isActive}
          onPlace={(y) => {
            positionsOffset.current = y;
          }}
        />
        <OneClickInvitation symbol={symbol} isActive={isActive} />
      </FormScroll>
      <StreamNotice />
    </>
  );
}

const styles = createStyles((t) => ({
  unansweredNotice: { marginHorizontal: 16 },
  page: { flexGrow: 1, gap: 8, paddingBottom: 24, backgroundColor: t.bg },
  header: { gap: 8 },
  // The smaller end padding aligns the last icon with the page.
  bar: { paddingStart: 16, paddingEnd: 4, minHeight: 48, flexDirection: 'row', alignItems: 'center' },
  name: { ...font.title },
  change: { marginStart: 8, ...font.body, fontVariant: ['tabular-nums'] },
  heading: { flexShrink: 1 },
  pair: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  names: { flexShrink: 1, alignItems: 'flex-start' },
  tags: { flexDirection: 'row', gap: 4 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  first: { marginStart: 'auto' },
  columns: { paddingHorizontal: 16, flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  form: { flex: 4, minWidth: 0 },
  // Wide enough for the column titles on the narrowest phones.
  book: { flex: 3, minWidth: 0 },
}));
