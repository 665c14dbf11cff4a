/*
 * Tests the way of an indicator's values from the stored setting into a draft and back, along with
 * the range check behind it. Each default setting makes the round trip, and the lines of MA then
 * show what enabling an unused line requires.
 */
import { expect, test } from 'vitest';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { defaultIndicatorInfo } from '@/market/chart/indicators/IndicatorConfig';
import { applyDraft, draftOf, isRowInvalid } from './indicatorDraft';
import { indicatorRows } from './indicatorRows';
import { IndicatorUtils } from './IndicatorUtils';

test.each([
  ['0', false],
  ['1', true],
  ['999', true],
  ['1000', false],
  ['', false],
  // Only the integer at the start of the text counts.
  [' 12.7', true],
  ['5x', true],
  ['x5', false],
])('"%s" is a valid value: %s', (text, isValid) => {
  expect(IndicatorUtils.checkMaxValue(text)).toBe(isValid);
});

test('values can be equal to the minimum and the maximum', () => {
  expect(['4', '5', '6'].map((text) => IndicatorUtils.checkMinMaxValue(text, 5, 5))).toEqual([
    false,
    true,
    false,
  ]);
});

const defaultOf = (indicator: Indicator) => {
  const custom = defaultIndicatorInfo.find((entry) => entry.indicator === indicator);
  if (!custom) throw new Error(indicator);
  return custom;
};

test('an unchanged draft leaves each indicator as it is, and all used values have a row', () => {
  for (const custom of defaultIndicatorInfo) {
    const draft = draftOf(custom);
    // Values of 0 turn into empty fields in the draft, and must come back as 0.
    expect(applyDraft(custom, draft)).toEqual(custom);
    const rows = indicatorRows(custom.indicator);
    expect(rows.filter((row) => isRowInvalid(draft, row))).toEqual([]);
    const indexes = new Set(rows.map(({ valueIndex }) => valueIndex));
    // An unused value of 0 may lack a row, but a used one without a row couldn't be edited.
    expect(custom.values.filter((value, valueIndex) => value > 0 && !indexes.has(valueIndex))).toEqual([]);
  }
});

test('a line needs a period once it is enabled', () => {
  // By default, only the first three lines of MA are used.
  const draft = draftOf(defaultOf(Indicator.ma));
  // The rows of the lines come first, so the fourth row has the `valueIndex` 3 that is changed
  // below.
  const [, , , fourth] = indicatorRows(Indicator.ma);
  if (!fourth) throw new Error('There is no fourth line');
  // `with` copies the list, so the line stays disabled in `draft` for the comparison.
  const enabledDraft = { ...draft, disables: draft.disables.with(3, false) };
  expect([isRowInvalid(draft, fourth), isRowInvalid(enabledDraft, fourth)]).toEqual([false, true]);
  const completedDraft = { ...enabledDraft, texts: draft.texts.with(3, '60') };
  // The fourth line gets its 60, while the fifth is still empty and thus 0.
  expect(applyDraft(defaultOf(Indicator.ma), completedDraft).values.slice(0, 5)).toEqual([5, 10, 30, 60, 0]);
});
