import type { CustomIndicator } from '@/market/chart/indicators/IndicatorConfig';
import { IndicatorLineColorList } from '@/market/chart/indicators/indicatorLines';
import type { IndicatorRow } from './indicatorRows';
import { IndicatorUtils, parseLeadingInteger } from './IndicatorUtils';

/** Unsaved input of the page. */
export interface IndicatorDraft {
  /** Values as typed. */
  texts: string[];
  disables: boolean[];
  colors: string[];
}

/** Creates a draft from the stored settings. Unused lines have a period of 0, shown as an empty field. */
export const draftOf = ({ values, disables, colors }: CustomIndicator): IndicatorDraft => ({
  texts: values.map((value) => (value > 0 ? String(value) : '')),
  disables: values.map((value, valueIndex) => disables?.[valueIndex] ?? false),
  colors: values.map((_, valueIndex) => colors?.[valueIndex] ?? IndicatorLineColorList[valueIndex] ?? ''),
});

/** Whether a row's input is invalid. */
export const isRowInvalid = (
  { texts, disables }: IndicatorDraft,
  { valueIndex, isLine, max }: IndicatorRow,
): boolean => {
  // The periods of disabled lines are not checked.
  if (isLine && disables[valueIndex]) return false;
  return !IndicatorUtils.checkMinMaxValue(texts[valueIndex] ?? '', 1, max);
};

/**
 * Applies a draft without invalid rows. Periods of disabled lines can still be invalid: any integer from 1 to 999 is kept, all
 * others become 0 (unused).
 */
export const applyDraft = (
  custom: CustomIndicator,
  { texts, disables, colors }: IndicatorDraft,
): CustomIndicator => ({
  ...custom,
  values: custom.values.map((_, valueIndex) => {
    const text = texts[valueIndex] ?? '';
    return IndicatorUtils.checkMaxValue(text) ? parseLeadingInteger(text) : 0;
  }),
  // Empty for indicators without lines.
  disables: custom.disables?.length
    ? custom.disables.map((_, valueIndex) => disables[valueIndex] ?? false)
    : custom.disables,
  colors: custom.colors?.map((color, valueIndex) => colors[valueIndex] ?? color),
});
