import { useEffect, useState } from 'react';
import type { PagedListState } from './usePagedList';

/** A list with or without paging. */
export type LoadedList<Item> = Pick<PagedListState<Item>, 'listData' | 'error' | 'refreshing' | 'refresh'> &
  Partial<PagedListState<Item>>;

/** Maximum number of pages that are loaded automatically, until the user continues the search. */
const maxPages = 5;

/**
 * If a filter hides all loaded rows, searches further pages for visible ones. Returns whether it is searching, and a function that
 * continues after `maxPages`.
 */
export const useAutoLoadMore = <Item>(
  list: LoadedList<Item>,
): [isSearching: boolean, continueSearch: () => void] => {
  const { listData, pageCount = 0, error, refreshing, loading = false, hasMore = false, loadMore } = list;
  const areAllRowsHidden = listData?.length === 0 && hasMore;
  /** Number of pages that were loaded before the search. */
  const [pagesBefore, setPagesBefore] = useState(pageCount);
  if (!areAllRowsHidden) {
    // No search is running, so this follows the list. The list loads its first page itself, which never belongs to a search.
    const loadedPages = Math.max(pageCount, 1);
    if (pagesBefore !== loadedPages) setPagesBefore(loadedPages);
  }
  const pageLimit = pagesBefore + maxPages;
  const needsMore = areAllRowsHidden && !error;
  const isIdle = !refreshing && !loading;
  useEffect(() => {
    if (needsMore && isIdle && pageCount < pageLimit) loadMore?.();
  }, [needsMore, isIdle, pageCount, pageLimit, loadMore]);
  return [needsMore && pageCount < pageLimit, () => setPagesBefore(pageCount)];
};
