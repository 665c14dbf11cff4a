import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { LoadingView } from '@/component/loading/LoadingView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Height of the candles in pixels. */
const chartHeight = 210;

const { View: PairChart } = lazyView(
  async () => {
    const [chart] = await Promise.all([
      import('@/market/screens/coin/chart/PairChart'),
      // They include those of the chart.
      loadTexts('futures'),
    ]);
    return chart.PairChart;
  },
  { name: 'tradeChart', fallback: <LoadingView />, Problem: LoadErrorButton },
);

interface Props {
  symbol: ExchangeSymbol;
  /** Called each time the user opens the chart, to report it. */
  onUnfold?: () => void;
}

/** The pair's chart above the form, collapsed by default. */
export const ChartSection = ({ symbol, onUnfold }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const { secondary } = useTheme();
  const [isOpen, setOpen] = useState(false);
  const Arrow = isOpen ? ChevronUp : ChevronDown;
  return (
    <View>
      <TouchableOpacity
        role="button"
        aria-expanded={isOpen}
        hitSlop={{ top: 6, bottom: 6 }}
        onPress={() => {
          if (!isOpen) onUnfold?.();
          setOpen(!isOpen);
        }}
        style={style.bar}
      >
        <Text style={style.name}>{st('kline_chart')}</Text>
        <Arrow size={16} color={secondary} />
      </TouchableOpacity>
      {isOpen && (
        <View style={style.chart}>
          <PairChart symbol={symbol} chartHeight={chartHeight} />
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: {
    minHeight: 32,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  name: { ...font.label, color: t.secondary },
  // Reserves space for the intervals and the candles, so that nothing moves when they load.
  chart: { minHeight: chartHeight + 36, borderTopWidth: 1, borderColor: t.divider },
}));
