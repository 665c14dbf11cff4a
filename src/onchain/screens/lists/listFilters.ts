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
export type Chosen = Readonly<Record<string, string>>;

export const chosenIn = <Value extends string>(
  { key, choices, usual }: ListFilter<Value>,
  chosen: Chosen,
): Value => choices.find((choice) => choice.key === chosen[key])?.key ?? usual;

/** Whether any filter differs from its default. */
export const isNarrowed = (filters: readonly ListFilter[], chosen: Chosen) =>
  filters.some((filter) => chosenIn(filter, chosen) !== filter.usual);

/** Key of the option that turns off a filter. */
export const all = 'all';
