import type { CustomIndicator } from '@/market/chart/indicators/IndicatorConfig';
import { IndicatorLineColorList } from '@/market/chart/indicators/indicatorLines';
import type { IndicatorRow } from './indicatorRows';
import { IndicatorUtils, leadingNumber } from './IndicatorUtils';

/** What stands on the page before it is confirmed. */
export interface IndicatorDraft {
  /** As they were typed. */
  texts: string[];
  disables: boolean[];
  colors: string[];
}

/** A line that was never set has no period yet. */
export const draftOf = ({ values, disables, colors }: CustomIndicator): IndicatorDraft => ({
  texts: values.map((value) => (value > 0 ? String(value) : '')),
  disables: values.map((value, place) => disables?.[place] ?? false),
  colors: values.map((_, place) => colors?.[place] ?? IndicatorLineColorList[place] ?? ''),
});

/** Whether a row's text can't be taken. What stands behind a line that is switched off does not matter. */
export const isWrong = ({ texts, disables }: IndicatorDraft, { place, isLine, max }: IndicatorRow): boolean =>
  !(isLine && disables[place]) && !IndicatorUtils.checkMinMaxValue(texts[place] ?? '', 1, max);

/** The indicator with what was set. A line that is off keeps its period for when it is wanted again. */
export const applyDraft = (
  custom: CustomIndicator,
  { texts, disables, colors }: IndicatorDraft,
): CustomIndicator => ({
  ...custom,
  values: custom.values.map((_, place) => {
    const text = texts[place] ?? '';
    return IndicatorUtils.checkMaxValue(text) ? leadingNumber(text) : 0;
  }),
  disables: custom.disables?.length
    ? custom.disables.map((_, place) => disables[place] ?? false)
    : custom.disables,
  colors: custom.colors?.map((color, place) => colors[place] ?? color),
});
