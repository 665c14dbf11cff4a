// Splits lists of the simulated exchange into pages.

const pageSize = 20;

/** Returns a page of a list and the token of the next one. The token is the index of the page's first entry. */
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

/** Returns the entries after the one with this id, or the first entries if it is undefined or unknown. */
export const pageAfter = <Entry extends { id: string }>(
  entries: readonly Entry[],
  id: string | undefined,
  limit: string | number,
): Entry[] => {
  const start = entries.findIndex((entry) => entry.id === id) + 1;
  return entries.slice(start, start + Number(limit));
};
