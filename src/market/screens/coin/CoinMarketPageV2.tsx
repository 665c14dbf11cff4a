import { ScrollView, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { notifyScrolled } from '@/component/layout/onScreen';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { IntervalBarHeight } from '@/market/screens/chartSettings/intervals/IntervalBar';
import { openPair } from '@/market/views/pair/openPair';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { PairActivity } from './activity/PairActivity';
import { ConfigContext } from './chart/ConfigContext';
import { FuturesCoinModeChart, ListHeader as PriceAndChart } from './chart/PairChart';
import { ListingCountdown } from './countdown/ListingCountdown';
import { DetailSection } from './detail/DetailSection';
import { MarketSection } from './detail/MarketSection';
import { ngvBarHeight } from './header/CoinMarketNav';
import { NgvBar } from './header/NgvBar';
import { PriceHeader } from './price/PriceHeader';
import { PriceInfoHeight } from './price/PriceInfo';
import type { MergeInfo } from './push/mergeInfo';
import { MergeNotice } from './push/MergeNotice';
import { TradeBar, tradeBarHeight } from './TradeBar';
import { MarketHoursNotice } from './tradeTime/MarketHoursNotice';
import { useInteractionReady } from './useInteractionReady';
import { useMainContainerUI } from './useMainContainerUI';

interface Props {
  symbolData: ExchangeSymbol;
  /** The page was opened by a notification other than a price alert. Only then, it shows `mergeInfo`. */
  fromPush?: boolean;
  /** Merge or split of the coin, from the notification. If that is about something else, `MergeNotice` shows nothing. */
  mergeInfo?: MergeInfo;
}

/** Height of the content visible below the chart, as a hint that the page scrolls. */
const visibleBelowChart = 168;
const minChartHeight = 260;

/** Used by the menus in the header, which select another pair. */
const page = { changeSymbolInfo: openPair };

/** Page of a pair with its price, chart, details and a button for trading. */
export const CoinMarketPageV2 = ({ symbolData, fromPush = false, mergeInfo }: Props) => {
  // Reports pages that are still busy after a second.
  useInteractionReady();
  const style = useStyle(styles);
  // `headerHeight` is the height between the navigation bar and the trade button, despite its name.
  const { headerHeight: contentHeight = 0, tradinBottomOffset } = useMainContainerUI(
    ngvBarHeight,
    tradeBarHeight,
  );
  const chartHeight = Math.max(
    minChartHeight,
    contentHeight - PriceInfoHeight - IntervalBarHeight - visibleBelowChart,
  );
  return (
    <ConfigContext value={page}>
      <View style={style.page}>
        <NgvBar symbol={symbolData} />
        <ListingCountdown key={symbolData.symbol} symbol={symbolData} listingTime={symbolData.online_at}>
          <ScrollView
            scrollEventThrottle={100}
            onScroll={notifyScrolled}
            onContentSizeChange={notifyScrolled}
            style={style.content}
          >
            <PairActivity symbol={symbolData} />
            {fromPush && mergeInfo && <MergeNotice mergeInfo={mergeInfo} />}
            <MarketHoursNotice symbol={symbolData} />
            {/* The chart of a coin-margined pair fills its container, and contains the user's orders and positions. */}
            {SymbolUtils.isFuturesCMSymbol(symbolData) ? (
              <>
                <PriceHeader symbol={symbolData} />
                <View style={{ height: chartHeight + IntervalBarHeight }}>
                  <FuturesCoinModeChart symbol={symbolData} />
                </View>
              </>
            ) : (
              <PriceAndChart symbolInfo={symbolData} chartHeight={chartHeight} />
            )}
            <View style={style.sections}>
              <MarketSection symbol={symbolData} />
              <DetailSection symbol={symbolData} />
            </View>
          </ScrollView>
          <StreamNotice />
          <TradeBar symbol={symbolData} bottomOffset={tradinBottomOffset} />
        </ListingCountdown>
      </View>
    </ConfigContext>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { flex: 1 },
  sections: { gap: 16, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
}));
