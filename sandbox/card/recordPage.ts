const pageSize = 20;
/** Told on the last page, in place of the mark by which a next one would be asked for. */
const end = '0';

/** A part of a list, and the mark by which the next one is asked for: the last record that was told. */
export const recordPage = <Entry extends { id: string }, Row>(
  entries: readonly Entry[],
  { page_cursor, limit }: Partial<Record<string, string>>,
  toRow: (entry: Entry) => Row,
) => {
  const start = entries.findIndex(({ id }) => id === page_cursor) + 1;
  const page = entries.slice(start, start + (Number(limit) || pageSize));
  const hasMore = start + page.length < entries.length;
  return { records: page.map(toRow), page_cursor: (hasMore && page.at(-1)?.id) || end };
};
