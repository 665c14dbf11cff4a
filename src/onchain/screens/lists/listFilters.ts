import type { PlainMessageId } from '@/base/texts/translate';

/** One thing by which a list can be narrowed or ordered. */
export interface ListFilter<Value extends string = string> {
  key: string;
  title: PlainMessageId;
  choices: readonly { key: Value; title: PlainMessageId }[];
  /** Holds until the user has chosen. */
  usual: Value;
}

/** What the user has chosen, by the filters' keys. */
export type Chosen = Readonly<Record<string, string>>;

export const chosenIn = <Value extends string>(
  { key, choices, usual }: ListFilter<Value>,
  chosen: Chosen,
): Value => choices.find((choice) => choice.key === chosen[key])?.key ?? usual;

/** Whether the user has chosen otherwise than is usual. */
export const isNarrowed = (filters: readonly ListFilter[], chosen: Chosen) =>
  filters.some((filter) => chosenIn(filter, chosen) !== filter.usual);

/** Stands for no filter at all. */
export const all = 'all';
