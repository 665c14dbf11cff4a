// Splits lists of the simulated on-chain services into pages.

import { pageAfter } from '../exchange/pages';

/** Returns the page after the last entry that the client has received, as new entries can be added at the front. */
export const pageAfterCursor = <Entry extends { id: string }>(
  entries: readonly Entry[],
  { cursor, limit }: Record<string, string>,
) => {
  const page = pageAfter(entries, cursor, limit ?? 20);
  const lastEntry = page.at(-1);
  return { page, next: lastEntry === entries.at(-1) ? undefined : lastEntry?.id };
};
