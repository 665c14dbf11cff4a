import { useMemo } from 'react';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import type { ShownList } from './useLookOn';

interface Options {
  enabled?: boolean;
  /** Polling interval in milliseconds while the list is visible. */
  pollEvery?: number;
}

/** Loads a list without paging, in the format of list views. */
export const useWholeList = <Item>(
  question: Question<readonly Item[]>,
  { enabled, pollEvery }: Options = {},
): ShownList<Item> => {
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
