import type { Indicator } from '@/market/chart/indicators/Indicator';
import type { Interval } from '@/market/chart/Interval';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Selects the intervals that are tabs above charts. `interval`: the chart's current one, whose tab is selected first. */
    DefaultAreaSetting: { interval: Interval };
    /** Page for the periods and colours of an indicator, by default the moving average. */
    IndicatorSettingPage: { indicator: Indicator } | undefined;
  }
}
