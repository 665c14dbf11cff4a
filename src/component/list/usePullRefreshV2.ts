import { useMemo } from 'react';
import type { Observable } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { usePages } from '@/network/query/useQuery';

export interface ListPage<Item, Params> {
  data: Item[];
  /** Whether another page may follow. Without it, one does where the server has said how to ask for it. */
  hasMore?: boolean;
  /** What the next page is asked with. */
  params?: Params;
}

interface Options<Item, Params> {
  /** Names the list: all that its query depends on. */
  key: Question<unknown>['key'];
  /** Asks for the first page without parameters. */
  query: (params?: Params) => Observable<ListPage<Item, Params>>;
  active?: boolean;
}

/** What a list shows of its pages, and its ways to more. */
export const usePullRefreshV2 = <Item, Params>({ key, query, active }: Options<Item, Params>) => {
  const pages = usePages<ListPage<Item, Params>, Params | undefined>({
    key,
    ask: query,
    firstMark: undefined,
    nextMark: ({ hasMore = true, params }) => (hasMore ? params : undefined),
    enabled: active,
  });
  const { data, error, hasNextPage, isFetching, isFetchingNextPage, refetch, fetchNextPage } = pages;
  const listData = useMemo(() => data?.flatMap((page) => page.data) ?? [], [data]);
  return useMemo(
    () => ({
      listData,
      error: error ?? undefined,
      hasMore: hasNextPage,
      refreshing: isFetching && !isFetchingNextPage,
      loading: isFetchingNextPage,
      refresh: () => void refetch(),
      loadMore: () => {
        if (hasNextPage && !isFetching) void fetchNextPage();
      },
    }),
    [listData, error, hasNextPage, isFetching, isFetchingNextPage, refetch, fetchNextPage],
  );
};

/** Such a list as `PagedRows` takes it. It is drawn once there is an answer, also an empty one. */
export const toPagedRows = <Item>(pulled: ReturnType<typeof usePullRefreshV2<Item, unknown>>) => {
  const { listData, error, hasMore, refreshing, loading, refresh, loadMore } = pulled;
  return {
    rows: listData.length > 0 || !(refreshing || error) ? listData : undefined,
    list: {
      error,
      refetch: refresh,
      hasNextPage: hasMore,
      isFetchingNextPage: loading,
      fetchNextPage: loadMore,
    },
  };
};
