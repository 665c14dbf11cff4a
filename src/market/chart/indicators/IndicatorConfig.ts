import { Indicator } from './Indicator';
import { IndicatorLineColorList, IndicatorLineUpLimit } from './indicatorLines';

interface Config {
  /** Drawn over the candles, not below them. */
  isMain?: boolean;
  /** Each of the first ten values is the period of a line of its own; 0 stands for a line that was never set. */
  hasLines?: boolean;
  /** The values that the indicator starts with. */
  values: number[];
}

const linePeriods = (...periods: number[]) =>
  Array.from({ length: IndicatorLineUpLimit }, (_, line) => periods[line] ?? 0);

export const IndicatorConfig: Record<Exclude<Indicator, Indicator.none>, Config> = {
  ma: { isMain: true, hasLines: true, values: linePeriods(5, 10, 30) },
  ema: { isMain: true, hasLines: true, values: linePeriods(7, 25, 99) },
  // Period and width.
  boll: { isMain: true, values: [20, 2] },
  // First step, step and limit, in hundredths.
  sar: { isMain: true, values: [2, 2, 20] },
  vol: { values: [5, 10] },
  macd: { values: [12, 26, 9] },
  kdj: { values: [9, 3, 3] },
  // Behind the periods: where the price counts as bought or sold too far.
  rsi: { hasLines: true, values: [...linePeriods(6, 12, 24), 70, 30] },
  // Period and the two smoothings; the other places are kept free.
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

/** What the user has set for one indicator. */
export interface CustomIndicator {
  indicator: Indicator;
  values: number[];
  /** For each line whether it is switched off. */
  disables?: boolean[];
  /** The colour of each line. */
  colors?: string[];
}

/** Every indicator as it is before the user changes it. */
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
