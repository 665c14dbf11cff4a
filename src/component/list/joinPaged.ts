import type { Paged } from './usePagedList';

/**
 * Several lists, each with its newest row first, as one. What is older than the end of a list that goes on waits for its
 * further pages: nothing slips in between later.
 */
export const joinPaged = <Item>(
  lists: readonly Paged<Item>[],
  timeOf: (item: Item) => number,
): Paged<Item> => {
  const endOf = ({ listData, hasMore }: Paged<Item>) => {
    const last = listData?.at(-1);
    if (!hasMore) return -Infinity;
    return last === undefined ? Infinity : timeOf(last);
  };
  const end = Math.max(...lists.map(endOf));
  const rows = lists.flatMap(({ listData = [] }) => listData);
  const failed = lists.filter(({ error }) => error !== undefined);
  return {
    listData: lists.every(({ listData }) => listData)
      ? rows.filter((row) => timeOf(row) >= end).toSorted((a, b) => timeOf(b) - timeOf(a))
      : undefined,
    pageCount: Math.max(...lists.map(({ pageCount }) => pageCount)),
    error: failed[0]?.error,
    hasMoreFailed: failed.length > 0 && failed.every(({ hasMoreFailed }) => hasMoreFailed),
    refreshing: lists.some(({ refreshing }) => refreshing),
    loading: lists.some(({ loading }) => loading),
    hasMore: lists.some(({ hasMore }) => hasMore),
    refresh: () => lists.forEach(({ refresh }) => refresh()),
    loadMore: () => lists.forEach(({ loadMore }) => loadMore()),
  };
};
