import type { Paged } from '@/component/list/usePagedList';
import type { FeedEntry } from './actions';

/** Moves actions that the leader can still explain to the top of a feed, so that none is on a later page. */
export const unexplainedFirst = (
  pages: Paged<FeedEntry>,
  waiting: readonly FeedEntry[] = [],
): Paged<FeedEntry> => {
  const { listData } = pages;
  if (!listData || !waiting.length) return pages;
  const above = new Set(waiting.map(({ id }) => id));
  return { ...pages, listData: [...waiting, ...listData.filter(({ id }) => !above.has(id))] };
};
