import type { PlainMessageId } from '@/base/texts/translate';

/** A filter or sort order of a list. */
export interface ListFilter<Value extends string = string> {
  key: string;
  title: PlainMessageId;
  choices: readonly { key: Value; title: PlainMessageId }[];
  /** Default option. */
  defaultKey: Value;
}

/** Selected options by filter key. */
export type SelectedFilters = Readonly<Record<string, string>>;

export const selectedOptionOf = <Value extends string>(
  { key, choices, defaultKey }: ListFilter<Value>,
  selectedFilters: SelectedFilters,
): Value => choices.find((choice) => choice.key === selectedFilters[key])?.key ?? defaultKey;

/** Whether any filter differs from its default. */
export const hasActiveFilter = (filters: readonly ListFilter[], selectedFilters: SelectedFilters) =>
  filters.some((filter) => selectedOptionOf(filter, selectedFilters) !== filter.defaultKey);

/** Key of the option that turns off a filter. */
export const all = 'all';
