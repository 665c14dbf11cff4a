import { createContext } from 'react';
import { Subject } from 'rxjs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ChartStyleEnum } from '@/market/chart/ChartStyleEnum';
import { Interval } from '@/market/chart/Interval';
import { named } from '@/network/named';
import type { SafeDecimal } from '@/network/number/SafeDecimal';

// What the sections of the one-click futures page share.

/** Which orders the page's lists show: all of the user's, or those of its pair. */
export const SFOrderDataType = named('All', 'Current');
export type SFOrderDataType = keyof typeof SFOrderDataType;

interface ShownChart {
  chartStyle: ChartStyleEnum;
  timelineRange: Interval;
}

/** What sections tell each other. Nothing is kept for who comes later. */
export class AllSubjects {
  readonly openOrder$ = new Subject<void>();
  readonly closeAll$ = new Subject<void>();
  readonly pullRefreshOrderData$ = new Subject<void>();
  readonly statsChange$ = new Subject<void>();
  readonly chartConfigData$ = new Subject<ShownChart>();
  /** The first price of the line that is shown. */
  readonly chartOldestLinePrice$ = new Subject<SafeDecimal>();
}

interface SFConfig {
  dataType: SFOrderDataType;
  onDataTypeChange: (dataType: SFOrderDataType) => void;
  allSubjects: AllSubjects;
  changeSymbolInfo: (symbol: ExchangeSymbol) => void;
  /** Where the page has fixed one. */
  symbolInfo?: ExchangeSymbol;
}

export const SFConfigContext = createContext<SFConfig>({
  dataType: SFOrderDataType.All,
  onDataTypeChange: () => {},
  allSubjects: new AllSubjects(),
  changeSymbolInfo: () => {},
});

interface ChartConfig {
  /** Under which the phone keeps the chosen style and range. */
  chartStyleCacheKey: string;
  defaultChartStyle: ChartStyleEnum;
  timelineRangeCacheKey: string;
  defaultTimelineRange: Interval;
  candleIntervalOptions: readonly Interval[];
  candleCurrentInterval: Interval;
  onCandleIntervalChange: (interval: Interval) => void;
  /** Under which the phone keeps that a style's tip was shown. */
  chartStyleAlertCacheKey: Record<ChartStyleEnum, string>;
  enableToLineAlert: boolean;
}

export const DEFAULT_CHART_CONFIG: ChartConfig = {
  chartStyleCacheKey: 'SimpleFuturesChartStyleCacheKey',
  defaultChartStyle: ChartStyleEnum.line,
  timelineRangeCacheKey: 'SimpleFuturesTimelineRangeCacheKey',
  defaultTimelineRange: Interval.day,
  candleIntervalOptions: [Interval.minute, Interval.minute_15, Interval.hour, Interval.day],
  candleCurrentInterval: Interval.minute,
  onCandleIntervalChange: () => {},
  chartStyleAlertCacheKey: {
    [ChartStyleEnum.candle]: 'SimpleFuturesKlineTip',
    [ChartStyleEnum.line]: 'SimpleFuturesLineTip',
  },
  enableToLineAlert: false,
};

interface LineChartConfig {
  chartsSettingPositionConfigs: readonly unknown[];
  configs: readonly unknown[];
}
interface ChartsConfig {
  lineChartConfig: LineChartConfig;
  candleChartConfig: LineChartConfig & {
    maxSubIndicatorCounter: number;
    indicatorsConfigs: readonly unknown[];
  };
  chartConfig: ChartConfig;
}

export const ChartsConfigContext = createContext<ChartsConfig>({
  lineChartConfig: { chartsSettingPositionConfigs: [], configs: [] },
  candleChartConfig: {
    maxSubIndicatorCounter: 2,
    chartsSettingPositionConfigs: [],
    indicatorsConfigs: [],
    configs: [],
  },
  chartConfig: DEFAULT_CHART_CONFIG,
});

/** Where the page's reports come from. */
export const SFReportContext = createContext({ reportSource: 'unknown' });
