import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { useSlice } from '@/base/store/useSlice';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { AnimatedNumberV2 } from '@/component/text/AnimatedNumberV2';
import { PageHeader } from '@/component/view/PageHeader';
import { DataReportTool } from '@/network/report/DataReportTool';
import { klineInterval } from '../../chartSettings/intervals/chosenInterval';
import { IntervalBar, IntervalBarHeight } from '../../chartSettings/intervals/IntervalBar';
import { ChartSettingButton } from '../../chartSettings/sheet/ChartSettingButton';
import { RateTimeZone } from '../price/RateTimeZone';
import { TradingViewComponent } from './TradingViewComponent';
import { useCombinedTicker } from './useCombinedTicker';

const headerHeight = 48;
const priceHeight = 112;

/** What one coin is worth in another, whether or not the two are traded against each other. */
export default function CombinedMarketPage() {
  const style = useStyle(styles);
  const { $st, $num } = useTranslators();
  const { height } = useWindowDimensions();
  const navigation = useNavigation();
  const { symbol, from, pair } = useParams('CombinedMarket') ?? {};
  const [first = '', second = ''] = pair?.split('/') ?? [];
  const { base, quote } = symbol ?? { base: first, quote: second };
  const [ticker, decimals] = useCombinedTicker(base, quote, usePageActive());
  const interval = useSlice(klineInterval);

  const reportOpening = useEffectEvent(() => DataReportTool.report('combined_market_open', { from }));
  useEffect(() => reportOpening(), []);
  const key = `${base}/${quote}`;
  useEffect(() => {
    if (key !== pair) navigation.setParams({ pair: key });
  }, [navigation, key, pair]);

  return (
    <View style={style.page}>
      <PageHeader title={key} />
      <View style={style.price}>
        {ticker ? (
          <AnimatedNumberV2
            text={$num(ticker.latest, { precision: decimals, pad: true, subscriptZeros: true })}
            textStyle={style.figure}
          />
        ) : (
          <Text style={style.figure}>--</Text>
        )}
        <RateTimeZone changePercent={ticker?.changePercent} />
        <Text style={style.tip}>{$st('combined_market_tip', { base, quote })}</Text>
      </View>
      <IntervalBar>
        <ChartSettingButton />
      </IntervalBar>
      <TradingViewComponent
        base={base}
        quote={quote}
        interval={interval}
        precision={decimals}
        latest={ticker?.latest}
        height={Math.max(260, height - headerHeight - priceHeight - IntervalBarHeight - 48)}
      />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.c_FFFFFF_121317 },
  price: { minHeight: priceHeight, justifyContent: 'center', gap: 4, paddingHorizontal: 16 },
  figure: {
    fontSize: 28,
    lineHeight: 36,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.c_292C33_FFFFFF,
  },
  tip: { fontSize: 12, lineHeight: 18, color: t.c_6E727D_9AA0AA },
}));
