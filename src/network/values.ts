export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

/** A value as text: JSON where it has one. */
export const toText = (value: unknown): string => {
  try {
    return JSON.stringify(value) ?? String(value);
  } catch {
    return String(value);
  }
};

/** The list cut into lists of a size, the last one shorter. */
export const chunkArray = <T>(list: readonly T[], size: number): T[][] =>
  Array.from({ length: Math.ceil(list.length / size) }, (_, i) => list.slice(i * size, (i + 1) * size));

/**
 * The last of each key, in the place of the first. While a list is read page by page, new entries push older ones to the next page,
 * where these then come a second time.
 */
export const onceEach = <T>(list: readonly T[], keyOf: (item: T) => unknown): T[] => [
  ...new Map(list.map((item) => [keyOf(item), item])).values(),
];
