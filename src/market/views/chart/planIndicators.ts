import { Indicator } from '@/market/chart/indicators/Indicator';
import { IndicatorConfig } from '@/market/chart/indicators/IndicatorConfig';
import { IndicatorLineColorList, IndicatorLineUpLimit } from '@/market/chart/indicators/indicatorLines';
import { toCustomKlineIndicatorType } from '@/market/chart/indicators/indicatorNames';
import type { IndicatorSetting } from '@/market/chart/indicators/indicatorSetting';

/** Settings of an indicator in the format of the chart library. */
export interface ChartIndicator {
  type: string;
  /** Drawn over the candles instead of below them. */
  isMain: boolean;
  params: number[];
  colors: string[];
}

const toChartIndicator = (
  indicator: Indicator,
  { customs }: IndicatorSetting,
): ChartIndicator | undefined => {
  // "NONE": an indicator of old settings that charts no longer support.
  const type = toCustomKlineIndicatorType(indicator);
  if (indicator === Indicator.none || type === 'NONE') return undefined;
  const { hasLines, isMain = false, values } = IndicatorConfig[indicator];
  // The user's settings of this indicator. Values that they lack are the defaults.
  const custom = customs.find((entry) => entry.indicator === indicator);
  const params = custom?.values ?? values;
  const colors = custom?.colors ?? IndicatorLineColorList;
  // Unused values are 0.
  if (!hasLines) return { type, isMain, params: params.filter((value) => value > 0), colors };

  // Each value is the period of a line. 0 means that the line is unused.
  const visibleLines = params
    .slice(0, IndicatorLineUpLimit)
    .map((period, line) => ({ period, color: colors[line] ?? '', isOff: custom?.disables?.[line] }))
    .filter(({ period, isOff }) => period > 0 && !isOff);
  if (!visibleLines.length) return undefined;
  return {
    type,
    isMain,
    params: visibleLines.map(({ period }) => period),
    colors: visibleLines.map(({ color }) => color),
  };
};

/** Selected indicators in the format of the chart library. */
export const planIndicators = (setting: IndicatorSetting): ChartIndicator[] =>
  [...setting.showMains, ...setting.showSubs].flatMap(
    (indicator) => toChartIndicator(indicator, setting) ?? [],
  );
