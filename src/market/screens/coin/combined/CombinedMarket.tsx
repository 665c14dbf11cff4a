/*
 * Shows the live price of `base` in `quote`, with its change, above the interval bar and the
 * chart. A single `useCombinedTicker` call feeds both parts: the rounded ticker goes to the text,
 * the exact price to the chart. The number of decimals is shared, so the text and the chart use
 * the same precision. The interval is read from a store slice and handed to the chart as a prop.
 */
import { Text, useWindowDimensions, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useSlice } from '@/base/store/useSlice';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { IntervalBar, IntervalBarHeight } from '@/market/screens/chartSettings/intervals/IntervalBar';
import { klineInterval } from '@/market/screens/chartSettings/intervals/selectedInterval';
import { ChartSettingButton } from '@/market/screens/chartSettings/sheet/ChartSettingButton';
import { RateTimeZone } from '@/market/screens/coin/price/RateTimeZone';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { useCombinedTicker } from './combineTickers';
import { TradingViewComponent } from './TradingViewComponent';

/**
 * Only used to calculate the chart's height. The header itself is drawn by `CombinedMarketPage`,
 * above this component.
 */
const headerHeight = 48;
const priceHeight = 92;

interface Props {
  base: string;
  quote: string;
}

/** Calculated price of one coin in another, with its chart. */
export const CombinedMarket = ({ base, quote }: Props) => {
  const style = useStyle(styles);
  const num = useNum();
  // In a low window, the minimum height of the chart wins: 400 − 48 − 92 − 48 leaves 212 even
  // before the interval bar is subtracted, so the chart gets 260.
  const { height } = useWindowDimensions();
  // `ticker` has the price rounded to `decimals`. The chart gets the exact one.
  const [ticker, decimals, exactPrice] = useCombinedTicker(base, quote, usePageActive());
  const interval = useSlice(klineInterval);
  return (
    <>
      <View style={style.price}>
        <Text style={style.figure}>
          {ticker ? num(ticker.latest, { precision: decimals, pad: true, subscriptZeros: true }) : '--'}
        </Text>
        <RateTimeZone changePercent={ticker?.changePercent} />
      </View>
      <IntervalBar>
        <ChartSettingButton />
      </IntervalBar>
      <TradingViewComponent
        base={base}
        quote={quote}
        interval={interval}
        precision={decimals}
        latest={exactPrice}
        // Fills the page, except for 48 points below the chart.
        height={Math.max(260, height - headerHeight - priceHeight - IntervalBarHeight - 48)}
      />
      <StreamNotice />
    </>
  );
};

const styles = createStyles((t) => ({
  price: { minHeight: priceHeight, justifyContent: 'center', gap: 4, paddingHorizontal: 16 },
  figure: {
    ...font.figure,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
}));
