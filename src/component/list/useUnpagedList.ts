import { useMemo } from 'react';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import type { LoadedList } from './useAutoLoadMore';

interface Options {
  enabled?: boolean;
  /** Polling interval in milliseconds while the list is visible. */
  refetchInterval?: number;
}

/** Loads a list without paging, in the format of list views. */
export const useUnpagedList = <Item>(
  query: ServerQuery<readonly Item[]>,
  { enabled, refetchInterval }: Options = {},
): LoadedList<Item> => {
  const { data: listData, error, isLoading, refetch } = useQuery({ ...query, enabled, refetchInterval });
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
