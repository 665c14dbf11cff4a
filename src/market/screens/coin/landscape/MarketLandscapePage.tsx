/*
 * Shows a pair's chart in the whole window, with the price above it and, if there is room, the
 * indicator buttons beside it. The page component sets the orientation and the Escape key, and
 * finds the pair from the route's parameters. Only then does it mount `LandscapeContent`, which
 * can therefore rely on a pair. The content computes the chart's height itself from the window,
 * the safe area and the fixed heights around the chart.
 */
import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Text, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow } from '@/component/icon/arrows';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ChartStyleEnum } from '@/market/chart/ChartStyleEnum';
import { IntervalBarHeight } from '@/market/screens/chartSettings/intervals/IntervalBar';
import { chartView } from '@/market/screens/coin/chart/chartView';
import { PairChart } from '@/market/screens/coin/chart/PairChart';
import { PairLoadingOrMissing } from '@/market/screens/coin/PairLoadingOrMissing';
import { Ticker } from '@/market/screens/coin/price/Ticker';
import { TickerRate } from '@/market/screens/coin/price/TickerRate';
import { usePairOfPage } from '@/market/screens/coin/usePairOfPage';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { Constants } from '@/platform/build/constants';
import { onEscape } from '@/platform/page/onEscape';
import { useWholeWindow } from '@/platform/page/wholeWindow';
import { IndicatorTypesView } from './IndicatorTypesView';

/**
 * Height of the header with the price. It's both set in the styles and subtracted from the chart's
 * height, so the two can't drift apart.
 */
const TickerInfoViewHeight = 44;
/**
 * Space kept free below the chart. In a window 390 high with a bottom inset of 21, 390 - 21 - 44 -
 * 12 = 313 pixels remain for the interval bar and the chart together.
 */
const bottomSpace = 12;

interface Props {
  symbol: ExchangeSymbol;
  /** Style that fills the window. */
  fullWindow: ViewStyle;
}

const LandscapeContent = ({ symbol, fullWindow }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // The window's width only fills in for the first render, as `useState` ignores later values of
  // its argument. From then on, `onLayout` supplies the page's own width, also after a rotation. A
  // page of 844 × 390 has the indicator column, one of 390 × 844 doesn't.
  const { height, width: windowWidth } = useWindowDimensions();
  /** Measured, as this page can be wider than the app, whose width `useWindowDimensions` returns. */
  const [width, setWidth] = useState(windowWidth);
  const { top, bottom, left, right } = useSafeAreaInsets();
  const { chartStyle } = useSlice(chartView);
  const mode = symbol.options?.futuresMode;
  // The insets become padding of the page, so the top and bottom ones have to be subtracted from
  // the chart's height as well. Otherwise, the chart would reach below the visible area.
  const safeAreaPadding = { paddingTop: top, paddingBottom: bottom, paddingLeft: left, paddingRight: right };
  return (
    <View
      style={[fullWindow, style.page, safeAreaPadding]}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
    >
      <View style={style.chart}>
        <View style={style.header}>
          <TouchableOpacity aria-label={st('common_back')} onPress={goBack} style={style.back}>
            <BackArrow size={24} color={accent} />
          </TouchableOpacity>
          <Text role="heading" aria-level={1} numberOfLines={1} style={style.pair}>
            {displayNameOf(symbol)}
          </Text>
          {/* The wrapper prevents the price from stretching. */}
          <View>
            <Ticker symbol={symbol} mode={mode} style={style.price} />
          </View>
          <TickerRate symbolInfo={symbol} mode={mode} />
        </View>
        <PairChart
          symbol={symbol}
          // `PairChart` adds the interval bar to this height.
          chartHeight={height - top - bottom - TickerInfoViewHeight - IntervalBarHeight - bottomSpace}
          isLandscape
        />
      </View>
      {
        // Browser windows can be higher than wide, and have no room for this column.
        chartStyle === ChartStyleEnum.candle && width > height && <IndicatorTypesView />
      }
    </View>
  );
};

/** Registered only while the page is focused, so that Escape first closes sheets above it. */
const goBackOnEscape = () => onEscape(goBack);

/** Chart of a pair that fills the screen. Phones switch to landscape orientation. */
export default function MarketLandscapePage() {
  const navigation = useNavigation();
  // Only for Android: iPhones hide the status bar automatically in landscape orientation.
  useEffect(
    () => navigation.setOptions({ orientation: 'landscape', statusBarHidden: Constants.isAndroid }),
    [navigation],
  );
  // `useFocusEffect` runs again whenever it gets a different function. This one is defined outside
  // the component and stays the same, so renders, such as those after a rotation, don't register
  // the key anew.
  useFocusEffect(goBackOnEscape);
  const params = useParams('MarketLandscapePage');
  const fullWindow = useWholeWindow();
  // Without a pair, the page shows `PairLoadingOrMissing` instead, which gets the key from the
  // parameters, or an empty one if there are none.
  const symbol = usePairOfPage(params);
  return symbol ? (
    <LandscapeContent {...{ symbol, fullWindow }} />
  ) : (
    <PairLoadingOrMissing pairKey={params?.pair ?? ''} />
  );
}

/**
 * `chart` takes the width that the indicator column leaves: 844 - 80 = 764 pixels in a window 844
 * wide without insets, and all of it when the column is absent.
 */
const styles = createStyles((t) => ({
  page: { flexDirection: 'row', backgroundColor: t.bg },
  chart: { flex: 1 },
  header: { height: TickerInfoViewHeight, flexDirection: 'row', alignItems: 'center', gap: 12 },
  back: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  pair: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  price: { ...font.large },
}));
