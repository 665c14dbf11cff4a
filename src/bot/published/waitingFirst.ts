import type { Paged } from '@/component/list/usePagedList';
import type { FeedEntry } from './actions';

/**
 * A feed below what its leader has done that it doesn't have yet. What is older than all that has been read of it can stand on
 * a further page.
 */
export const waitingFirst = (
  pages: Paged<FeedEntry>,
  waiting: readonly FeedEntry[] = [],
): Paged<FeedEntry> => {
  const { listData, hasMore } = pages;
  if (!listData) return pages;
  const known = new Set(listData.map(({ id }) => id));
  const oldest = hasMore ? listData.at(-1)?.time : undefined;
  const missing = waiting.filter(
    ({ id, time }) => !known.has(id) && (oldest === undefined || !(time < oldest)),
  );
  return missing.length ? { ...pages, listData: [...missing, ...listData] } : pages;
};
