import ChartCandlestick from 'lucide-react-native/icons/chart-candlestick';
import ChartLine from 'lucide-react-native/icons/chart-line';
import { StyleSheet } from 'react-native';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ChartStyleEnum } from '@/market/chart/ChartStyleEnum';
import { IntervalBar, IntervalBarHeight, IntervalTabs } from '../../chartSettings/intervals/IntervalBar';
import { ChartSettingButton } from '../../chartSettings/sheet/ChartSettingButton';
import { changeChartView, chartView, timelineRanges } from './chartView';

/** What a pair's chart shows: candles of an interval, or a line over a span of time; and the way to its settings. */
export const ChartBar = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const { secondary: color } = useTheme();
  const { chartStyle, timelineRange } = useSlice(chartView);
  const isLine = chartStyle === ChartStyleEnum.line;
  const Other = isLine ? ChartCandlestick : ChartLine;
  const buttons = (
    <>
      <TouchableOpacity
        aria-label={st(isLine ? 'chart_as_candles' : 'chart_as_line')}
        onPress={() => changeChartView({ chartStyle: isLine ? ChartStyleEnum.candle : ChartStyleEnum.line })}
        style={styles.button}
      >
        <Other size={16} color={color} />
      </TouchableOpacity>
      <ChartSettingButton symbol={symbol} />
    </>
  );
  if (!isLine) return <IntervalBar>{buttons}</IntervalBar>;
  return (
    <IntervalTabs
      tabs={timelineRanges}
      selected={timelineRange}
      onSelect={(range) => changeChartView({ timelineRange: range })}
    >
      {buttons}
    </IntervalTabs>
  );
};

const styles = StyleSheet.create({
  button: { width: 44, height: IntervalBarHeight, alignItems: 'center', justifyContent: 'center' },
});
