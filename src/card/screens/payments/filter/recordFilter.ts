/** Filter for records, by time and by one option in each group. Undefined values don't filter. */
export interface RecordFilter {
  /** Milliseconds, both inclusive. */
  start_time?: number;
  end_time?: number;
  /** Values of the chosen options, by key of their group. */
  chosen: Readonly<Record<string, string | undefined>>;
}
export const noFilter: RecordFilter = { chosen: {} };

export const isFiltering = ({ start_time, end_time, chosen }: RecordFilter): boolean =>
  [start_time, end_time, ...Object.values(chosen)].some((value) => value !== undefined);

export interface FilterGroup {
  key: string;
  title: string;
  /** All options except "All", which the sheet adds. */
  options: readonly { label: string; value: string }[];
}

export interface FilterSheetProps {
  filter: RecordFilter;
  groups: readonly FilterGroup[];
  onApply: (filter: RecordFilter) => void;
}

/** First and last millisecond of a month, given as "2026-12". */
export const monthRange = (month: string): Pick<RecordFilter, 'start_time' | 'end_time'> => {
  const [year = 0, number = 1] = month.split('-').map(Number);
  const [start, end] = [new Date(year, number - 1), new Date(year, number)];
  return { start_time: start.getTime(), end_time: end.getTime() - 1 };
};
