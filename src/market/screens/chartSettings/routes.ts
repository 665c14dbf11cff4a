import type { Indicator } from '@/market/chart/indicators/Indicator';
import type { Interval } from '@/market/chart/Interval';

declare module '@/base/route/params' {
  interface RouteParams {
    /** The interval that the chart had when the page was opened. */
    DefaultAreaSetting: { interval: Interval };
    IndicatorSettingPage: { indicator: Indicator } | undefined;
  }
}
