import type { PlainMessageId } from '@/base/texts/translate';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { IndicatorConfig } from '@/market/chart/indicators/IndicatorConfig';
import { IndicatorLineUpLimit } from '@/market/chart/indicators/indicatorLines';

/** Describes the input field of one value. */
export interface IndicatorRow {
  /** Index in the indicator's `values`. */
  valueIndex: number;
  title: PlainMessageId;
  /** Distinguishes rows with the same title. */
  number?: number;
  /** The value is the period of a line, which has a colour and can be disabled. */
  isLine: boolean;
  max: number;
}

const maxPeriod = 999;
const maxPercent = 100;

const period = 'chart_value_period';
const average = 'chart_value_average';
const smoothing = 'chart_value_smoothing';
const fast = 'chart_value_fast';
const slow = 'chart_value_slow';

/** Titles of the values that follow the periods of the lines, in the order of the indicator's `values`. */
const titles: Partial<Record<Indicator, PlainMessageId[]>> = {
  boll: [period, 'chart_value_width'],
  sar: ['chart_value_start', 'chart_value_step', 'chart_value_limit'],
  vol: [average, average],
  macd: [fast, slow, 'chart_value_signal'],
  kdj: [period, smoothing, smoothing],
  rsi: ['chart_value_high', 'chart_value_low'],
  stochRsi: [period, smoothing, smoothing],
  trix: [period, average],
  obv: [average],
  cci: [period],
  roc: [period, average],
  atr: [period],
  dmi: [period, average],
  vr: [period, average],
  psy: [period, average],
  brar: [period],
  cr: [period, average, average, average, average],
  dma: [fast, slow, average],
  emv: [period, average],
};

/** Titles of values in percent. */
const percentTitles = new Set<PlainMessageId>([
  'chart_value_start',
  'chart_value_step',
  'chart_value_limit',
  'chart_value_high',
  'chart_value_low',
]);

/** Returns the input fields of an indicator, in the order of its values. */
export const indicatorRows = (indicator: Indicator): IndicatorRow[] => {
  if (indicator === Indicator.none) return [];
  const lineCount = IndicatorConfig[indicator].hasLines ? IndicatorLineUpLimit : 0;
  const lines = Array.from({ length: lineCount }, (_, valueIndex) => ({
    valueIndex,
    title: 'chart_value_line' as const,
    number: valueIndex + 1,
    isLine: true,
    max: maxPeriod,
  }));
  const others = (titles[indicator] ?? []).map((title, index, allTitles) => {
    const hasUniqueTitle = allTitles.indexOf(title) === allTitles.lastIndexOf(title);
    // Counts the rows with the same title up to this one.
    const number = allTitles.slice(0, index + 1).filter((other) => other === title).length;
    return {
      valueIndex: lineCount + index,
      title,
      number: hasUniqueTitle ? undefined : number,
      isLine: false,
      max: percentTitles.has(title) ? maxPercent : maxPeriod,
    };
  });
  return [...lines, ...others];
};
