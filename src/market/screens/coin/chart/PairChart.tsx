import Maximize from 'lucide-react-native/icons/maximize';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { lazyView } from '@/component/loading/lazyView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ChartStyleEnum } from '@/market/chart/ChartStyleEnum';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { Interval } from '@/market/chart/Interval';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { useChartMarkPrice } from '@/market/quotation/useChartMarkPrice';
import { IntervalBarHeight } from '@/market/screens/chartSettings/intervals/IntervalBar';
import { klineInterval } from '@/market/screens/chartSettings/intervals/selectedInterval';
import { indicatorRowHeight, IndicatorTypesView } from '@/market/screens/coin/landscape/IndicatorTypesView';
import { PriceHeader } from '@/market/screens/coin/price/PriceHeader';
import { type PriceMarks, VelkorKlineView } from '@/market/views/chart/VelkorKlineView';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { whenIdle } from '@/platform/page/idleCallback';
import { ChartBar } from './ChartBar';
import { chartView, lineSettingsOf, type TimelineRange } from './chartView';

/** Loaded after the page is shown, as it requests the user's data. */
const { View: UserMarks } = lazyView(
  async () => {
    await whenIdle();
    return (await import('./userMarks/UserMarks')).UserMarks;
  },
  { name: 'ownMarks' },
);

/** Hides position lines if the user has switched them off. `UserMarks` applies the switches for orders and for spot pairs. */
const useVisibleMarks = (marks: PriceMarks, isSpot: boolean): PriceMarks => {
  const { showPositions } = useIndicatorData();
  const { placedOrders } = marks;
  return isSpot || showPositions ? marks : { placedOrders };
};

/** Candles that a line chart connects: `span` is their number. */
const candlesOfLine = (range: TimelineRange) => {
  const settings = lineSettingsOf(range);
  // The line of the latest trades connects single trades, and has no fixed time span.
  return settings
    ? { interval: settings.interval, span: settings.count }
    : { interval: Interval.latestTrade, span: undefined };
};

interface Props {
  symbol: ExchangeSymbol;
  /** Height without the interval bar, but with the row for indicators. */
  chartHeight: number;
  /** Shows the user's orders and positions of a futures pair. Spot charts always show them. */
  hasPositions?: boolean;
  /** Adds a row for switching indicators. */
  hasIndicators?: boolean;
  /** The chart is in landscape orientation, and needs no button for that. */
  isLandscape?: boolean;
}

/** Chart of a pair with the interval bar, the settings, and the user's orders and positions. */
export const PairChart = ({ symbol, chartHeight, hasPositions = true, ...chartOptions }: Props) => {
  const { hasIndicators = false, isLandscape = false } = chartOptions;
  const st = useStr();
  const { secondary } = useTheme();
  const { base, quote, options, isSpot = true } = symbol;
  const precision = displayedDecimals(useSymbolForFuturesMode(symbol, options?.futuresMode));
  const { markPrice } = useChartMarkPrice(symbol);
  const [marks, setMarks] = useState<PriceMarks>({});
  const visibleMarks = useVisibleMarks(marks, isSpot);
  const candleInterval = useSlice(klineInterval);
  const { chartStyle, timelineRange } = useSlice(chartView);
  const isLine = chartStyle === ChartStyleEnum.line;
  const hasIndicatorRow = hasIndicators && !isLine;
  // `hasPositions` is set by the page. The user's own switches are applied by `UserMarks` and `useVisibleMarks`.
  const hasMarks = useIsLogin() && (isSpot || hasPositions);
  const isBarBelow = useAppPreferences('futuresChartsSettingPosition') === 'bottom' && !isSpot;
  return (
    <View style={isBarBelow && styles.barBelow}>
      <ChartBar symbol={symbol} hasUserMarks={isSpot || hasPositions} />
      {hasIndicatorRow && <IndicatorTypesView isRow />}
      <View style={{ height: hasIndicatorRow ? chartHeight - indicatorRowHeight : chartHeight }}>
        {hasMarks && <UserMarks key={symbol.symbol} symbol={symbol} onChange={setMarks} />}
        <VelkorKlineView
          {...visibleMarks}
          otherLines={
            markPrice
              ? [{ price: markPrice, label: st('coin_market_mark_price'), color: secondary }]
              : undefined
          }
          exchange={getDefaultExchange()}
          base={base}
          quote={quote}
          precision={precision}
          {...(isLine ? candlesOfLine(timelineRange) : { interval: candleInterval })}
          isInverted={SymbolUtils.isFuturesCMSymbol(symbol)}
          isActive={usePageActive()}
        />
        {!isLandscape && (
          <TouchableOpacity
            aria-label={st('chart_whole_screen')}
            onPress={() => navigate('MarketLandscapePage', { symbol, pair: symbol.symbol })}
            style={styles.rotate}
          >
            <Maximize size={14} color={secondary} />
          </TouchableOpacity>
        )}
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  barBelow: { flexDirection: 'column-reverse' },
  /** In the corner between the two axes, which is always empty. */
  rotate: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'flex-end',
    paddingBottom: 2,
  },
});

interface ListHeaderProps {
  symbolInfo: ExchangeSymbol;
  chartHeight: number;
}

/** Top of a pair's page: price and chart. For futures pairs, the chart omits the user's orders and positions. */
export const ListHeader = ({ symbolInfo, chartHeight }: ListHeaderProps) => (
  <View>
    <PriceHeader symbol={symbolInfo} />
    <PairChart symbol={symbolInfo} chartHeight={chartHeight} hasPositions={false} hasIndicators />
  </View>
);

/** Chart of a coin-margined perpetual, which fills its container. */
export const FuturesCoinModeChart = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const [height, setHeight] = useState(0);
  return (
    <View style={{ flex: 1 }} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
      {height > 0 && <PairChart symbol={symbol} chartHeight={height - IntervalBarHeight} hasIndicators />}
    </View>
  );
};
