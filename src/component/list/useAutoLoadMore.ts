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
  const [startPage, setStartPage] = useState(pageCount);
  // `maxPages` counts from the last page with a visible row, or from where the user continued the search. The first page, which
  // the list loads itself, never counts.
  const start = hasNoVisibleRows ? startPage : Math.max(pageCount, 1);
  if (start !== startPage) setStartPage(start);
  const end = start + maxPages;
  const needsMore = hasNoVisibleRows && !error;
  const isIdle = !refreshing && !loading;
  useEffect(() => {
    if (needsMore && isIdle && pageCount < end) loadMore?.();
  }, [needsMore, isIdle, pageCount, end, loadMore]);
  return [needsMore && pageCount < end, () => setStartPage(pageCount)];
};
