import { Indicator } from './Indicator';
import { IndicatorLineColorList, IndicatorLineUpLimit } from './indicatorLines';

interface Config {
  /** Drawn over the candles instead of below them. */
  isMain?: boolean;
  /** The first ten values are the periods of one line each. 0 means that the line is unused. */
  hasLines?: boolean;
  /** Default values: periods, unless noted otherwise. */
  values: number[];
}

const linePeriods = (...periods: number[]) =>
  Array.from({ length: IndicatorLineUpLimit }, (_, line) => periods[line] ?? 0);

export const IndicatorConfig: Record<Exclude<Indicator, Indicator.none>, Config> = {
  ma: { isMain: true, hasLines: true, values: linePeriods(5, 10, 30) },
  ema: { isMain: true, hasLines: true, values: linePeriods(7, 25, 99) },
  // Period, and width in standard deviations.
  boll: { isMain: true, values: [20, 2] },
  // Start, step and maximum, in hundredths.
  sar: { isMain: true, values: [2, 2, 20] },
  vol: { values: [5, 10] },
  macd: { values: [12, 26, 9] },
  kdj: { values: [9, 3, 3] },
  // Periods, then the thresholds for overbought and oversold.
  rsi: { hasLines: true, values: [...linePeriods(6, 12, 24), 70, 30] },
  // Period and two smoothings. The nine unused values are part of the format in which settings are stored.
  stochRsi: { values: [14, 3, 3, ...Array.from({ length: 9 }, () => 0)] },
  trix: { values: [12, 9] },
  obv: { values: [30] },
  wr: { hasLines: true, values: linePeriods(14) },
  cci: { values: [20] },
  roc: { values: [12, 6] },
  atr: { values: [14] },
  dmi: { values: [14, 6] },
  vr: { values: [26, 6] },
  psy: { values: [12, 6] },
  bias: { hasLines: true, values: linePeriods(6, 12, 24) },
  brar: { values: [26] },
  cr: { values: [26, 10, 20, 40, 60] },
  dma: { values: [10, 50, 10] },
  emv: { values: [14, 9] },
};

/** The user's settings of one indicator. */
export interface CustomIndicator {
  indicator: Indicator;
  values: number[];
  /** Whether each line is hidden. */
  disables?: boolean[];
  colors?: string[];
}

/** Default settings of all indicators. */
export const defaultIndicatorInfo: CustomIndicator[] = Object.values(Indicator).flatMap((indicator) => {
  if (indicator === Indicator.none) return [];
  const { hasLines, values } = IndicatorConfig[indicator];
  return {
    indicator,
    values,
    disables: hasLines ? values.slice(0, IndicatorLineUpLimit).map((period) => period === 0) : [],
    colors: IndicatorLineColorList,
  };
});
