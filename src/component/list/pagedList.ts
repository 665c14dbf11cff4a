import type { usePages } from '@/network/query/useQuery';
import { RefreshState } from './RefreshState';

type Pages = Pick<
  ReturnType<typeof usePages<unknown, unknown>>,
  | 'error'
  | 'isRefetchError'
  | 'isFetching'
  | 'isFetchingNextPage'
  | 'hasNextPage'
  | 'refetch'
  | 'fetchNextPage'
>;

/** How a list stands that `usePages` brings, and what its two ends do. Without a `count` there is no answer yet. */
export const pagedList = (pages: Pages, count: number | undefined) => {
  const { error, isFetching, isFetchingNextPage, hasNextPage, refetch, fetchNextPage } = pages;
  const isRefreshing = isFetching && !isFetchingNextPage;
  /** Gives how it went, where it was not under way already. */
  const refresh = () => (isRefreshing ? undefined : refetch());
  const stateOf = () => {
    if (isFetching)
      return isFetchingNextPage && count ? RefreshState.FooterRefreshing : RefreshState.HeaderRefreshing;
    if (error) return RefreshState.Failure;
    if (count === undefined) return RefreshState.HeaderRefreshing;
    if (!count) return RefreshState.EmptyData;
    return hasNextPage ? RefreshState.Idle : RefreshState.NoMoreData;
  };
  return {
    refreshState: stateOf(),
    refresh,
    /** Also tries again what has failed, be it the next page or all of them. */
    loadMore: () => {
      if (pages.isRefetchError) void refresh();
      else if (hasNextPage && !isFetching) void fetchNextPage();
    },
  };
};
