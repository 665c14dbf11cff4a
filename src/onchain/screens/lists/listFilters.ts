import type { PlainMessageId } from '@/base/texts/translate';

/** A filter or sort order of a list. */
export interface ListFilter<Value extends string = string> {
  key: string;
  title: PlainMessageId;
  choices: readonly { key: Value; title: PlainMessageId }[];
  /** Default option. */
  usual: Value;
}

/** Selected options by filter key. */
export type SelectedFilters = Readonly<Record<string, string>>;

export const selectedOptionOf = <Value extends string>(
  { key, choices, usual }: ListFilter<Value>,
  chosen: SelectedFilters,
): Value => choices.find((choice) => choice.key === chosen[key])?.key ?? usual;

/** Whether any filter differs from its default. */
export const hasActiveFilter = (filters: readonly ListFilter[], chosen: SelectedFilters) =>
  filters.some((filter) => selectedOptionOf(filter, chosen) !== filter.usual);

/** Key of the option that turns off a filter. */
export const all = 'all';
