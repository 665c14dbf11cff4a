import type { PlainMessageId } from '@/base/texts/translate';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { IndicatorConfig } from '@/market/chart/indicators/IndicatorConfig';
import { IndicatorLineUpLimit } from '@/market/chart/indicators/indicatorLines';

/** One value of an indicator, as its row on the page shows it. */
export interface IndicatorRow {
  /** Where it stands among the indicator's values. */
  place: number;
  title: PlainMessageId;
  /** Counted where several rows of the indicator have the same title. */
  number?: number;
  /** The value is the period of a line of its own, which has a colour and can be switched off. */
  isLine: boolean;
  max: number;
}

const mostPeriod = 999;
const mostPercent = 100;

const period = 'chart_value_period';
const average = 'chart_value_average';
const smoothing = 'chart_value_smoothing';
const fast = 'chart_value_fast';
const slow = 'chart_value_slow';

/** The names of the values that are no lines. */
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

/** Values that count in hundredths. */
const percentTitles = new Set<PlainMessageId>([
  'chart_value_start',
  'chart_value_step',
  'chart_value_limit',
  'chart_value_high',
  'chart_value_low',
]);

/** What can be set of an indicator, in the order of its values. */
export const indicatorRows = (indicator: Indicator): IndicatorRow[] => {
  if (indicator === Indicator.none) return [];
  const lineCount = IndicatorConfig[indicator].hasLines ? IndicatorLineUpLimit : 0;
  const lines = Array.from({ length: lineCount }, (_, place) => ({
    place,
    title: 'chart_value_line' as const,
    number: place + 1,
    isLine: true,
    max: mostPeriod,
  }));
  const others = (titles[indicator] ?? []).map((title, index, all) => ({
    place: lineCount + index,
    title,
    number:
      all.filter((other) => other === title).length > 1
        ? all.slice(0, index + 1).filter((other) => other === title).length
        : undefined,
    isLine: false,
    max: percentTitles.has(title) ? mostPercent : mostPeriod,
  }));
  return [...lines, ...others];
};
