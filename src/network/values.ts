/** Also true for arrays. */
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

/** Describes any value for logs and messages, as JSON if possible. */
export const toText = (value: unknown): string => {
  try {
    return JSON.stringify(value) ?? String(value);
  } catch {
    return String(value);
  }
};

/** Splits a list into lists of `size`. The last one can be shorter. */
export const chunkArray = <T>(list: readonly T[], size: number): T[][] =>
  Array.from({ length: Math.ceil(list.length / size) }, (_, i) => list.slice(i * size, (i + 1) * size));

/**
 * Removes duplicates. Keeps the last value of each key at the position of the first. Paged lists have duplicates if new entries
 * arrive between two requests, and move older ones to the next page.
 */
export const uniqueBy = <T>(list: readonly T[], keyOf: (item: T) => unknown): T[] => [
  ...new Map(list.map((item) => [keyOf(item), item])).values(),
];
