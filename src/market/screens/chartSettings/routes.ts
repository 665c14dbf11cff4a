import type { Indicator } from '@/market/chart/indicators/Indicator';
import type { Interval } from '@/market/chart/Interval';

declare module '@/base/route/params' {
  interface RouteParams {
    /** The current interval of the chart. */
    DefaultAreaSetting: { interval: Interval };
    IndicatorSettingPage: { indicator: Indicator } | undefined;
  }
}
