import type { Translate } from '@/base/texts/translate';
import { OPTION_DETAIL_KEY, type SelectorOption } from '@/component/choice/DropDownSelector';

/** Leverage presets. A pair uses the first entry with at least its own maximum leverage. */
export const LEVERAGE_OPTION_PRESETS = {
  configs: [
    { maxLeverage: 10, options: [1, 2, 3, 5] },
    { maxLeverage: 25, options: [1, 3, 5, 10, 20] },
    { maxLeverage: 50, options: [1, 5, 10, 20, 30] },
    { maxLeverage: 100, options: [1, 5, 10, 20, 50] },
    { maxLeverage: 200, options: [1, 10, 20, 50, 100] },
  ],
};

const presetsFor = (max: number): number[] => {
  if (max <= 5) return Array.from({ length: max }, (_, i) => i + 1);
  const { configs } = LEVERAGE_OPTION_PRESETS;
  const preset = configs.find(({ maxLeverage }) => maxLeverage >= max) ?? configs.at(-1);
  return [...new Set([...(preset?.options ?? []), max])].filter((leverage) => leverage <= max);
};

/**
 * Returns the presets, and a last option that opens a sheet for any other leverage. Its label is the current leverage if that
 * isn't a preset.
 */
export const generateLeverageOptions = (max: number, current: number, st: Translate): SelectorOption[] => {
  const presets = presetsFor(max).map((leverage) => ({
    label: `${leverage}x`,
    value: String(leverage),
    selected: leverage === current,
  }));
  const isPreset = presets.some(({ selected }) => selected);
  return [
    ...presets,
    {
      label: isPreset ? st('filter_item_custom') : `${current}x`,
      value: OPTION_DETAIL_KEY,
      selected: !isPreset,
      disableSelectedIcon: true,
    },
  ];
};
