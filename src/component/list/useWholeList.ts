import { useMemo } from 'react';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import type { ShownList } from './useLookOn';

interface Options {
  enabled?: boolean;
  /** Asks again after so many milliseconds, while the list is shown. */
  pollEvery?: number;
}

/** A list that the service gives as a whole, in the form in which lists are shown. */
export const useWholeList = <Item>(
  question: Question<readonly Item[]>,
  { enabled, pollEvery }: Options = {},
): ShownList<Item> => {
  const { data: listData, error, isLoading, refetch } = useQuery({ ...question, enabled, pollEvery });
  return useMemo(
    () => ({
      listData,
      error: error ?? undefined,
      // A list that is asked for again by itself shows no sign of that: only the first time does.
      refreshing: isLoading,
      refresh: () => refetch(),
    }),
    [listData, error, isLoading, refetch],
  );
};
