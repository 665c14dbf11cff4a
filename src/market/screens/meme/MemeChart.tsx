import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { LoadingView } from '@/component/loading/LoadingView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { KlineLocationMode, useTradingPreferences } from '@/market/meme/tradingPreferences';

/** Height without the interval bar. */
const chartHeight = 210;

const { View: PairChart } = lazyView(
  async () => (await import('@/market/screens/coin/chart/PairChart')).PairChart,
  {
    name: 'memeChart',
    fallback: <LoadingView />,
    Problem: LoadErrorButton,
  },
);

/** Chart of a coin. Rendered only if the user has selected this position for it. */
export const MemeChart = ({ symbol, position }: { symbol: ExchangeSymbol; position: 'top' | 'bottom' }) => {
  const { value } = useTradingPreferences();
  if (value.klineLocation !== position) return null;
  return (
    // Reserves space for the interval bar and the candles while loading.
    <View style={{ minHeight: chartHeight + 36, marginHorizontal: -16 }}>
      <PairChart symbol={symbol} chartHeight={chartHeight} />
    </View>
  );
};

/** Menu for the position of the chart, which can also be hidden. */
export const ChartPositionMenu = () => {
  const st = useStr();
  const { value, setValue } = useTradingPreferences();
  return (
    <View style={{ flexDirection: 'row' }}>
      <SimpleDropDownSelector
        label={st('meme_chart_place')}
        value={value.klineLocation}
        options={Object.values(KlineLocationMode).map((position) => ({
          value: position,
          label: st(`meme_chart_${position}`),
        }))}
        onSelect={(klineLocation) => setValue({ ...value, klineLocation })}
      />
    </View>
  );
};
