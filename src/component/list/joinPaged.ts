import type { Paged } from './usePagedList';

/**
 * Several lists, each with its newest row first, as one. What is older than the end of a list that goes on waits for its
 * further pages: nothing slips in between later.
 */
export const joinPaged = <Item>(
  lists: readonly Paged<Item>[],
  timeOf: (item: Item) => number,
): Paged<Item> => {
  // A row whose time nobody tells stays below the one before it.
  const times = new Map<Item, number>();
  for (const { listData = [] } of lists) {
    let last = Infinity;
    for (const row of listData) {
      const time = timeOf(row);
      if (!Number.isNaN(time)) last = time;
      times.set(row, last);
    }
  }
  const placeOf = (row: Item) => times.get(row) ?? Infinity;
  const endOf = ({ listData, hasMore }: Paged<Item>) => {
    const last = listData?.at(-1);
    if (!hasMore) return -Infinity;
    return last === undefined ? Infinity : placeOf(last);
  };
  const end = Math.max(...lists.map(endOf));
  const byPlace = (a: Item, b: Item) => (placeOf(a) === placeOf(b) ? 0 : placeOf(b) - placeOf(a));
  const rows = lists.flatMap(({ listData = [] }) => listData);
  const failed = lists.filter(({ error }) => error !== undefined);
  return {
    listData: lists.every(({ listData }) => listData)
      ? rows.filter((row) => placeOf(row) >= end).toSorted(byPlace)
      : undefined,
    pageCount: Math.max(...lists.map(({ pageCount }) => pageCount)),
    error: failed[0]?.error,
    hasMoreFailed: failed.length > 0 && failed.every(({ hasMoreFailed }) => hasMoreFailed),
    refreshing: lists.some(({ refreshing }) => refreshing),
    loading: lists.some(({ loading }) => loading),
    hasMore: lists.some(({ hasMore }) => hasMore),
    refresh: () => Promise.all(lists.map(({ refresh }) => refresh())),
    loadMore: () => lists.forEach(({ loadMore }) => loadMore()),
  };
};
