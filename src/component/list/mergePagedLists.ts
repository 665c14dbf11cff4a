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
    let last = Infinity;
    for (const row of listData) {
      const time = timeOf(row);
      if (!Number.isNaN(time)) last = time;
      times.set(row, last);
    }
  }
  const timeOrEnd = (row: Item) => times.get(row) ?? Infinity;
  const endOf = ({ listData, hasMore }: PagedListState<Item>) => {
    const last = listData?.at(-1);
    if (!hasMore) return -Infinity;
    return last === undefined ? Infinity : timeOrEnd(last);
  };
  const end = Math.max(...lists.map(endOf));
  const byTime = (a: Item, b: Item) => (timeOrEnd(a) === timeOrEnd(b) ? 0 : timeOrEnd(b) - timeOrEnd(a));
  const rows = lists.flatMap(({ listData = [] }) => listData);
  const failed = lists.filter(({ error }) => error !== undefined);
  return {
    listData: lists.every(({ listData }) => listData)
      ? rows.filter((row) => timeOrEnd(row) >= end).toSorted(byTime)
      : undefined,
    pageCount: Math.max(...lists.map(({ pageCount }) => pageCount)),
    error: failed[0]?.error,
    hasNextPageFailed: failed.length > 0 && failed.every(({ hasNextPageFailed }) => hasNextPageFailed),
    refreshing: lists.some(({ refreshing }) => refreshing),
    loading: lists.some(({ loading }) => loading),
    hasMore: lists.some(({ hasMore }) => hasMore),
    refresh: () => Promise.all(lists.map(({ refresh }) => refresh())),
    loadMore: () => lists.forEach(({ loadMore }) => loadMore()),
  };
};
