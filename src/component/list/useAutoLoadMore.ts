import { useEffect, useState } from 'react';
import type { PagedListState } from './usePagedList';

/** A list with or without paging. */
export type LoadedList<Item> = Pick<PagedListState<Item>, 'listData' | 'error' | 'refreshing' | 'refresh'> &
  Partial<PagedListState<Item>>;

/** Maximum number of pages that an empty list loads automatically. */
const maxPages = 5;

/**
 * If a filter hides all rows, loads further pages automatically, up to `maxPages`. Returns whether it is loading, and a function
 * that continues with more pages.
 */
export const useAutoLoadMore = <Item>(
  list: LoadedList<Item>,
): [isSearching: boolean, continueSearch: () => void] => {
  const { listData, pageCount = 0, error, refreshing, loading = false, hasMore = false, loadMore } = list;
  const hasNoVisibleRows = listData?.length === 0 && hasMore;
  /** Number of pages after which the automatic loading started, or was continued by the user. */
  const [startPage, setStartPage] = useState(pageCount);
  // While rows are visible, nothing is loaded automatically, so the start moves on with the list. It is at least 1, as the list
  // loads its first page itself.
  const start = hasNoVisibleRows ? startPage : Math.max(pageCount, 1);
  // React renders again immediately with the new state.
  if (start !== startPage) setStartPage(start);
  const end = start + maxPages;
  const needsMore = hasNoVisibleRows && !error;
  const isIdle = !refreshing && !loading;
  useEffect(() => {
    if (needsMore && isIdle && pageCount < end) loadMore?.();
  }, [needsMore, isIdle, pageCount, end, loadMore]);
  return [needsMore && pageCount < end, () => setStartPage(pageCount)];
};
