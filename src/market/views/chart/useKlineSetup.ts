import { useSyncExternalStore } from 'react';
import { useSlice } from '@/base/store/useSlice';
import { localeData } from '@/base/texts/localeData';
import { useTheme } from '@/base/theme/styles';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { Interval } from '@/market/chart/Interval';
import { toKlineInterval } from '@/market/chart/klineInterval';
import { clockLead } from '@/network/clock/now';
import { dateStyle } from '@/network/date/dateStyle';
import type { KlineSetup } from './canvas/chartMessages';
import { klineColors } from './klineColors';
import { planIndicators } from './planIndicators';

interface Options {
  /** Draws a plain line through so many candles. */
  span?: number;
  /** Draws the candles and their volume, whatever the user has chosen to see on others. */
  isPlain?: boolean;
}

/** How a chart is drawn, by the theme, the language and what the user has chosen to see. */
export const useKlineSetup = (
  interval: Interval,
  precision: number | undefined,
  { span, isPlain }: Options = {},
): KlineSetup => {
  const theme = useTheme();
  const { locale } = useSlice(localeData);
  const setting = useIndicatorData();
  const chosen = isPlain ? { ...setting, showMains: [], showSubs: [Indicator.vol] } : setting;
  // A fixed span of time, and single trades, are drawn as a plain line.
  const isBare = span !== undefined || interval === Interval.latestTrade;
  return {
    precision,
    interval: toKlineInterval(interval).rest,
    isLine: isBare || interval === Interval.time,
    span,
    locale,
    dateStyle: useSyncExternalStore(dateStyle.follow, dateStyle.read, dateStyle.read),
    clockLead: clockLead(),
    colors: klineColors(theme),
    indicators: isBare ? [] : planIndicators(chosen),
    showCountDown: setting.showCountDown && !isBare,
    enableYAxisScale: setting.enableYAxisScale,
  };
};
