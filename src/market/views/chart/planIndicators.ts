import { Indicator } from '@/market/chart/indicators/Indicator';
import { IndicatorConfig } from '@/market/chart/indicators/IndicatorConfig';
import { IndicatorLineColorList, IndicatorLineUpLimit } from '@/market/chart/indicators/indicatorLines';
import { toCustomKlineIndicatorType } from '@/market/chart/indicators/indicatorNames';
import type { IndicatorSetting } from '@/market/chart/indicators/indicatorSetting';

/** One indicator as the chart draws it. */
export interface ChartIndicator {
  type: string;
  isMain: boolean;
  params: number[];
  colors: string[];
}

const plan = (indicator: Indicator, { customs }: IndicatorSetting): ChartIndicator | undefined => {
  const type = toCustomKlineIndicatorType(indicator);
  if (indicator === Indicator.none || type === 'NONE') return undefined;
  const { hasLines, isMain = false, values } = IndicatorConfig[indicator];
  const custom = customs.find((entry) => entry.indicator === indicator);
  const params = custom?.values ?? values;
  const colors = custom?.colors ?? IndicatorLineColorList;
  // A 0 keeps a place free.
  if (!hasLines) return { type, isMain, params: params.filter((value) => value > 0), colors };

  const shown = params
    .slice(0, IndicatorLineUpLimit)
    .map((period, line) => ({ period, color: colors[line] ?? '', isOff: custom?.disables?.[line] }))
    .filter(({ period, isOff }) => period > 0 && !isOff);
  if (!shown.length) return undefined;
  return {
    type,
    isMain,
    params: shown.map(({ period }) => period),
    colors: shown.map(({ color }) => color),
  };
};

/** What the user wants to see over the candles and below them. */
export const planIndicators = (setting: IndicatorSetting): ChartIndicator[] =>
  [...setting.showMains, ...setting.showSubs].flatMap((indicator) => plan(indicator, setting) ?? []);
