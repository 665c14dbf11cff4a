import type { PagedListState } from '@/component/list/usePagedList';
import type { BotFeedEntry } from './actions';

/** Moves actions for which the user can still publish an explanation to the top of a feed, as they could be on a later page. */
export const unexplainedFirst = (
  pages: PagedListState<BotFeedEntry>,
  unexplained: readonly BotFeedEntry[] = [],
): PagedListState<BotFeedEntry> => {
  const { listData } = pages;
  if (!listData || !unexplained.length) return pages;
  const unexplainedIds = new Set(unexplained.map(({ id }) => id));
  return { ...pages, listData: [...unexplained, ...listData.filter(({ id }) => !unexplainedIds.has(id))] };
};
