import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { lazyView } from '@/component/loading/lazyView';
import { LoadFailed } from '@/component/loading/LoadFailed';
import { LoadingView } from '@/component/loading/LoadingView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { KlineLocationMode, useTradingPreferences } from '@/market/meme/tradingPreferences';

/** Of the candles. */
const chartHeight = 210;

const { View: PairChart } = lazyView(
  async () => (await import('@/market/screens/coin/chart/PairChart')).PairChart,
  {
    name: 'memeChart',
    fallback: <LoadingView />,
    Problem: LoadFailed,
  },
);

/** The coin's chart, where the user wants it to stand. */
export const MemeChart = ({ symbol, place }: { symbol: ExchangeSymbol; place: 'top' | 'bottom' }) => {
  const { value } = useTradingPreferences();
  if (value.klineLocation !== place) return null;
  return (
    // The intervals and the candles: nothing moves when they arrive.
    <View style={{ minHeight: chartHeight + 36, marginHorizontal: -16 }}>
      <PairChart symbol={symbol} chartHeight={chartHeight} />
    </View>
  );
};

/** Where the chart stands, or that there is none. */
export const MemeChartPlace = () => {
  const st = useStr();
  const { value, setValue } = useTradingPreferences();
  return (
    <View style={{ flexDirection: 'row' }}>
      <SimpleDropDownSelector
        label={st('meme_chart_place')}
        value={value.klineLocation}
        options={Object.values(KlineLocationMode).map((place) => ({
          value: place,
          label: st(`meme_chart_${place}`),
        }))}
        onSelect={(klineLocation) => setValue({ ...value, klineLocation })}
      />
    </View>
  );
};
