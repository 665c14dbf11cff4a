import type { PagedListState } from '@/component/list/usePagedList';
import type { FeedEntry } from './actions';

/** Moves actions that the leader can still explain to the top of a feed, so that none is on a later page. */
export const unexplainedFirst = (
  pages: PagedListState<FeedEntry>,
  waiting: readonly FeedEntry[] = [],
): PagedListState<FeedEntry> => {
  const { listData } = pages;
  if (!listData || !waiting.length) return pages;
  const above = new Set(waiting.map(({ id }) => id));
  return { ...pages, listData: [...waiting, ...listData.filter(({ id }) => !above.has(id))] };
};
