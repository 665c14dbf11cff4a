import { useSyncExternalStore } from 'react';
import { useSlice } from '@/base/store/useSlice';
import { localeData } from '@/base/texts/localeData';
import { useTheme } from '@/base/theme/styles';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { Interval } from '@/market/chart/Interval';
import { toKlineInterval } from '@/market/chart/klineInterval';
import { clockOffset } from '@/network/clock/now';
import { dateStyle } from '@/network/date/dateStyle';
import type { KlineSetup } from './canvas/chartMessages';
import { klineColors } from './klineColors';
import { planIndicators } from './planIndicators';

interface Options {
  /** Shows a line through this number of candles. */
  span?: number;
  /** Shows only candles and volume, regardless of the user's settings. */
  isPlain?: boolean;
}

/** Settings of a chart, based on the theme, the language and the user's preferences. */
export const useKlineSetup = (
  interval: Interval,
  precision: number | undefined,
  { span, isPlain }: Options = {},
): KlineSetup => {
  const theme = useTheme();
  const { locale } = useSlice(localeData);
  const setting = useIndicatorData();
  const displayedSetting = isPlain ? { ...setting, showMains: [], showSubs: [Indicator.vol] } : setting;
  // Time spans and single trades are shown as a line without indicators.
  const isLineOnly = span !== undefined || interval === Interval.latestTrade;
  return {
    precision,
    // The server's code of the interval.
    interval: toKlineInterval(interval).rest,
    // `Interval.time` is a line, too, but with indicators.
    isLine: isLineOnly || interval === Interval.time,
    span,
    locale,
    dateStyle: useSyncExternalStore(dateStyle.follow, dateStyle.read, dateStyle.read),
    clockLead: clockOffset(),
    colors: klineColors(theme),
    indicators: isLineOnly ? [] : planIndicators(displayedSetting),
    showCountDown: setting.showCountDown && !isLineOnly,
    enableYAxisScale: setting.enableYAxisScale,
  };
};
