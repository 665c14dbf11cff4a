import { useSlice } from '@/base/store/useSlice';
import { localeData } from '@/base/texts/localeData';
import { useTheme } from '@/base/theme/styles';
import { clockLead } from '@/network/clock/now';
import { useIndicatorData } from '../../chart/indicatorSetting';
import { Interval } from '../../chart/Interval';
import { toKlineInterval } from '../../chart/klineInterval';
import type { KlineSetup } from './canvas/chartMessages';
import { klineColors } from './klineColors';
import { planIndicators } from './planIndicators';

/** How a chart is drawn, by the theme, the language and what the user has chosen to see. */
export const useKlineSetup = (interval: Interval, precision: number, span?: number): KlineSetup => {
  const theme = useTheme();
  const { locale } = useSlice(localeData);
  const setting = useIndicatorData();
  return {
    precision,
    interval: toKlineInterval(interval).rest,
    isLine: span !== undefined || interval === Interval.time || interval === Interval.latestTrade,
    span,
    locale,
    clockLead: clockLead(),
    colors: klineColors(theme),
    indicators: span === undefined ? planIndicators(setting) : [],
    showCountDown: setting.showCountDown && span === undefined,
    enableYAxisScale: setting.enableYAxisScale,
  };
};
