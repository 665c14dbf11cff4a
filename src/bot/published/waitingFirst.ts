import type { Paged } from '@/component/list/usePagedList';
import type { FeedEntry } from './actions';

/** A feed below what its leader has done and can still add a word to: none of it waits on a further page. */
export const waitingFirst = (
  pages: Paged<FeedEntry>,
  waiting: readonly FeedEntry[] = [],
): Paged<FeedEntry> => {
  const { listData } = pages;
  if (!listData || !waiting.length) return pages;
  const above = new Set(waiting.map(({ id }) => id));
  return { ...pages, listData: [...waiting, ...listData.filter(({ id }) => !above.has(id))] };
};
