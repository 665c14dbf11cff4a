const pageSize = 20;

/** A part of a list, and the way to the next one: a page is named by the place of its first entry. */
export const pageOf = <Entry>(
  entries: readonly Entry[],
  { page_token, limit }: { page_token?: string; limit?: string | number },
) => {
  const start = Number(page_token) || 0;
  const next = start + (Number(limit) || pageSize);
  return {
    results: entries.slice(start, next),
    next_page_token: next < entries.length ? String(next) : null,
  };
};

/** The part of a list that comes after an entry; its beginning when none is named. */
export const pageAfter = <Entry extends { id: string }>(
  entries: readonly Entry[],
  id: string | undefined,
  limit: string | number,
): Entry[] => {
  const start = entries.findIndex((entry) => entry.id === id) + 1;
  return entries.slice(start, start + Number(limit));
};
