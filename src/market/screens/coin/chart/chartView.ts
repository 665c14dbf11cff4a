import { LocalStorage } from '@/base/store/LocalStorage';
import { persistSlice } from '@/base/store/persistSlice';
import { actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import { ChartStyleEnum } from '@/market/chart/ChartStyleEnum';
import { Interval } from '@/market/chart/Interval';
import { getTimeSpan, toKlineInterval } from '@/market/chart/klineInterval';
import { currentValueOf } from '@/network/store/currentValueOf';

/** Time spans of line charts. Each consists of `count` candles of `interval`, few enough for the width of the screen. */
const lineSettings = {
  [Interval.day]: { interval: Interval.minute_5, count: 288 },
  [Interval.day_7]: { interval: Interval.minute_30, count: 336 },
  [Interval.month]: { interval: Interval.hour_2, count: 360 },
  [Interval.year]: { interval: Interval.day, count: 365 },
  // A number larger than any history. Don't use `Infinity`: the value is sent to a web view as JSON.
  [Interval.all]: { interval: Interval.day_7, count: 10_000 },
} as const;
type LineRange = keyof typeof lineSettings;
const lineRanges = Object.keys(lineSettings) as LineRange[];

/** Includes the latest trades, which have no fixed time span. */
export const timelineRanges = [...lineRanges, Interval.latestTrade] as const;
export type TimelineRange = (typeof timelineRanges)[number];

export const lineSettingsOf = (range: TimelineRange) =>
  range === Interval.latestTrade ? undefined : lineSettings[range];

/** Start of a time span that ends now, in milliseconds. 0 for the whole history. */
export const lineStart = ({ interval, count }: (typeof lineSettings)[LineRange], now: number): number =>
  Math.max(0, now - count * getTimeSpan(toKlineInterval(interval)));

interface ChartView {
  chartStyle: ChartStyleEnum;
  timelineRange: TimelineRange;
}

const CHANGED = actionName<Partial<ChartView>>('chart_view_changed');
// Despite the names of these keys, the settings apply to all pairs.
const styleKey = 'SimpleFuturesChartStyleCacheKey';
const rangeKey = 'SimpleFuturesTimelineRangeCacheKey';

/** Reads the stored settings. Defaults to the line of one day. */
const restore = (): ChartView => {
  const range = currentValueOf(LocalStorage.get(rangeKey));
  return {
    chartStyle:
      currentValueOf(LocalStorage.get(styleKey)) === ChartStyleEnum.candle
        ? ChartStyleEnum.candle
        : ChartStyleEnum.line,
    timelineRange: timelineRanges.find((candidate) => candidate === range) ?? Interval.day,
  };
};

/** Whether charts of pairs show candles or a line, and the line's time span. */
export const chartView = defineSlice('chartView', restore(), (state, action) =>
  isAction(action, CHANGED) ? { ...state, ...action.data } : state,
);
persistSlice(chartView, ({ chartStyle, timelineRange }) => {
  LocalStorage.set(styleKey, chartStyle);
  LocalStorage.set(rangeKey, timelineRange);
});

export const changeChartView = (changes: Partial<ChartView>) => dispatch(CHANGED, changes);
