import type { PagedListState } from './usePagedList';

/**
 * Merges several lists, each with the latest row first. Rows older than the last loaded row of an incomplete list are held back,
 * so that no row is inserted later.
 */
export const mergePagedLists = <Item>(
  lists: readonly PagedListState<Item>[],
  timeOf: (item: Item) => number,
): PagedListState<Item> => {
  // A row without a time stays below the previous one.
  const times = new Map<Item, number>();
  for (const { listData = [] } of lists) {
    let lastRowTime = Infinity;
    for (const row of listData) {
      const time = timeOf(row);
      if (!Number.isNaN(time)) lastRowTime = time;
      times.set(row, lastRowTime);
    }
  }
  const sortTimeOf = (row: Item) => times.get(row) ?? Infinity;
  /** Time since which all rows of a list are loaded: that of the last row, unless there are no further pages. */
  const completeSinceOf = ({ listData, hasMore }: PagedListState<Item>) => {
    const lastRow = listData?.at(-1);
    if (!hasMore) return -Infinity;
    return lastRow === undefined ? Infinity : sortTimeOf(lastRow);
  };
  const completeSince = Math.max(...lists.map(completeSinceOf));
  // Compares for equality first, as the difference of two infinite times is `NaN`.
  const byTime = (a: Item, b: Item) => (sortTimeOf(a) === sortTimeOf(b) ? 0 : sortTimeOf(b) - sortTimeOf(a));
  const rows = lists.flatMap(({ listData = [] }) => listData);
  const failed = lists.filter(({ error }) => error !== undefined);
  return {
    listData: lists.every(({ listData }) => listData)
      ? rows.filter((row) => sortTimeOf(row) >= completeSince).toSorted(byTime)
      : undefined,
    pageCount: Math.max(...lists.map(({ pageCount }) => pageCount)),
    error: failed[0]?.error,
    // A retry refreshes all lists unless only further pages have failed: loading those wouldn't update the other rows.
    hasNextPageFailed: failed.length > 0 && failed.every(({ hasNextPageFailed }) => hasNextPageFailed),
    refreshing: lists.some(({ refreshing }) => refreshing),
    loading: lists.some(({ loading }) => loading),
    hasMore: lists.some(({ hasMore }) => hasMore),
    refresh: () => Promise.all(lists.map(({ refresh }) => refresh())),
    loadMore: () => lists.forEach(({ loadMore }) => loadMore()),
  };
};
