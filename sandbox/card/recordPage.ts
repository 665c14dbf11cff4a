// Simulates how the card issuers split lists into pages.

const pageSize = 20;
/** Cursor in the response of the last page. */
const lastPageCursor = '0';

/** One page of a list. The cursor of the next page is the id of its last record. */
export const recordPage = <Entry extends { id: string }, Row>(
  entries: readonly Entry[],
  { page_cursor, limit }: Partial<Record<string, string>>,
  toRow: (entry: Entry) => Row,
) => {
  // Without a cursor, `findIndex` returns -1, so the first page starts at 0.
  const start = entries.findIndex(({ id }) => id === page_cursor) + 1;
  const page = entries.slice(start, start + (Number(limit) || pageSize));
  const hasMore = start + page.length < entries.length;
  return { records: page.map(toRow), page_cursor: (hasMore && page.at(-1)?.id) || lastPageCursor };
};
