import { useMemo } from 'react';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import type { PagedOrWholeList } from './useAutoLoadMore';

interface Options {
  enabled?: boolean;
  /** Polling interval in milliseconds while the list is visible. */
  pollEvery?: number;
}

/** Loads a list without paging, in the format of list views. */
export const useUnpagedList = <Item>(
  question: ServerQuery<readonly Item[]>,
  { enabled, pollEvery }: Options = {},
): PagedOrWholeList<Item> => {
  const { data: listData, error, isLoading, refetch } = useQuery({ ...question, enabled, pollEvery });
  return useMemo(
    () => ({
      listData,
      error: error ?? undefined,
      // Only the first request shows an indicator.
      refreshing: isLoading,
      refresh: () => refetch(),
    }),
    [listData, error, isLoading, refetch],
  );
};
