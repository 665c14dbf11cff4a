/*
 * Renders the controls of a chart and writes the user's choices to `chartView`, which `PairChart`
 * reads too, so bar and chart change together without callbacks. The stored style decides which
 * bar appears: time spans for a line, `IntervalBar` otherwise. Both hold the same two controls,
 * the style switch and the settings button.
 */
import ChartCandlestick from 'lucide-react-native/icons/chart-candlestick';
import ChartLine from 'lucide-react-native/icons/chart-line';
import { LocalStorage } from '@/base/store/LocalStorage';
import { useSlice } from '@/base/store/useSlice';
import { $st, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ChartStyleEnum } from '@/market/chart/ChartStyleEnum';
import {
  IntervalBar,
  IntervalBarHeight,
  IntervalTabs,
} from '@/market/screens/chartSettings/intervals/IntervalBar';
import { ChartSettingButton } from '@/market/screens/chartSettings/sheet/ChartSettingButton';
import { currentValueOf } from '@/network/store/currentValueOf';
import { changeChartView, chartView, timelineRanges } from './chartView';

/**
 * Renaming this key would show the explanation again to users who have already seen it.
 */
const candlesExplainedKey = 'SimpleFuturesKlineTip';

const changeStyle = (chartStyle: ChartStyleEnum) => {
  changeChartView({ chartStyle });
  // The style is already changed at this point; only the explanation is skipped. The first switch
  // to candles stores the flag and shows the toast, and later ones find `'true'` and return here.
  if (chartStyle !== ChartStyleEnum.candle || currentValueOf(LocalStorage.get(candlesExplainedKey))) return;
  LocalStorage.set(candlesExplainedKey, 'true');
  toast($st('chart_candles_explained'), 6000);
};

interface Props {
  symbol: ExchangeSymbol;
  /** The chart can show the user's orders and positions. */
  hasUserMarks: boolean;
}

/** Controls above a chart: time spans for a line or intervals for candles, a switch between the two, and the settings. */
export const ChartBar = ({ symbol, hasUserMarks }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { chartStyle, timelineRange } = useSlice(chartView);
  const isLine = chartStyle === ChartStyleEnum.line;
  // Icon and label stand for the style that a press leads to, not the current one: while a line is
  // shown, the button offers candles.
  const OtherStyleIcon = isLine ? ChartCandlestick : ChartLine;
  const controls = (
    <>
      <TouchableOpacity
        aria-label={st(isLine ? 'chart_as_candles' : 'chart_as_line')}
        onPress={() => changeStyle(isLine ? ChartStyleEnum.candle : ChartStyleEnum.line)}
        style={style.button}
      >
        <OtherStyleIcon size={20} color={secondary} />
      </TouchableOpacity>
      <ChartSettingButton symbol={symbol} hasUserMarks={hasUserMarks} />
    </>
  );
  // `IntervalBar` gets no selection from here: the interval of candles is in `klineInterval`, the
  // time span of a line in `chartView`.
  if (!isLine) return <IntervalBar>{controls}</IntervalBar>;
  return (
    <IntervalTabs
      tabs={timelineRanges}
      selected={timelineRange}
      onSelect={(range) => changeChartView({ timelineRange: range })}
    >
      {controls}
    </IntervalTabs>
  );
};

const styles = createStyles(() => ({
  button: {
    minWidth: 44,
    height: IntervalBarHeight,
    // Aligns the icon with the tabs, which have an underline.
    paddingBottom: 6,
    alignItems: 'center',
    justifyContent: 'center',
  },
}));
