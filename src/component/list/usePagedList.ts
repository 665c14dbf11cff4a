import { useEffect, useMemo } from 'react';
import type { Observable } from 'rxjs';
import type { ServerQuery } from '@/network/query/cache';
import type { ListPage } from '@/network/query/ListPage';
import { usePages } from '@/network/query/useQuery';

/** A list with paging, as used by all list views. */
export interface PagedListState<Item> {
  /** Rows of all loaded pages. Undefined while loading the first one. */
  listData?: readonly Item[];
  pageCount: number;
  /** Error of the last request. Loaded rows are kept. */
  error?: unknown;
  /** The failed request was for a further page, so the shown rows are up to date. */
  hasNextPageFailed: boolean;
  /** Loading all pages, initially or again. */
  refreshing: boolean;
  /** Loading a further page. */
  loading: boolean;
  hasMore: boolean;
  refresh: () => Promise<unknown>;
  loadMore: () => void;
}

type Pages = Pick<
  ReturnType<typeof usePages<unknown, unknown>>,
  | 'data'
  | 'error'
  | 'isFetchNextPageError'
  | 'isFetching'
  | 'isFetchingNextPage'
  | 'hasNextPage'
  | 'refetch'
  | 'fetchNextPage'
>;

/**
 * Creates a paged list for callers that load with `usePages`, and pass the converted or combined rows as `listData`. All other
 * callers use `usePagedList`.
 */
export const usePagedResult = <Item>(
  pages: Pages,
  listData: readonly Item[] | undefined,
): PagedListState<Item> => {
  const { error, isFetching, isFetchingNextPage, hasNextPage, refetch, fetchNextPage } = pages;
  const pageCount = pages.data?.length ?? 0;
  const hasNextPageFailed = pages.isFetchNextPageError;
  return useMemo(
    () => ({
      listData,
      pageCount,
      error: error ?? undefined,
      hasNextPageFailed,
      refreshing: isFetching && !isFetchingNextPage,
      loading: isFetchingNextPage,
      hasMore: hasNextPage,
      refresh: () => refetch(),
      loadMore: () => {
        if (hasNextPage && !isFetching) void fetchNextPage({ cancelRefetch: false });
      },
    }),
    [
      listData,
      pageCount,
      error,
      hasNextPageFailed,
      isFetching,
      isFetchingNextPage,
      hasNextPage,
      refetch,
      fetchNextPage,
    ],
  );
};

export interface PagedListQuery<Item, Cursor = string> {
  /** Query key, with everything that the pages depend on. */
  key: ServerQuery<unknown>['key'];
  /** Called without a cursor for the first page. */
  queryFn: (cursor?: Cursor) => Observable<ListPage<Item, Cursor>>;
  enabled?: boolean;
}

/** Loads a list with paging. */
export const usePagedList = <Item, Cursor = string>({
  key,
  queryFn,
  enabled,
}: PagedListQuery<Item, Cursor>) => {
  const pages = usePages<ListPage<Item, Cursor>, Cursor | undefined>({
    key,
    queryFn,
    initialPageParam: undefined,
    getNextPageParam: ({ next }) => next ?? undefined,
    enabled,
  });
  const { data } = pages;
  return usePagedResult(
    pages,
    useMemo(() => data?.flatMap(({ rows }) => rows), [data]),
  );
};

/** Loads all pages of a list, for example to calculate sums. Until then, or after an error, `hasMore` is true. */
export const useAllPages = <Item>(pages: PagedListState<Item>): PagedListState<Item> => {
  const { hasMore, hasNextPageFailed, refreshing, loading, loadMore } = pages;
  useEffect(() => {
    if (hasMore && !hasNextPageFailed && !refreshing && !loading) loadMore();
  }, [hasMore, hasNextPageFailed, refreshing, loading, loadMore]);
  return pages;
};

/** Filters the rows of a list. */
export const filterPages = <Item>(
  pages: PagedListState<Item>,
  isShown: (item: Item) => boolean,
): PagedListState<Item> => ({
  ...pages,
  listData: pages.listData?.filter(isShown),
});

/** Limits a list, latest rows first, to a start time. Doesn't load older pages. */
export const pagesSince = <Item>(
  pages: PagedListState<Item>,
  timeOf: (item: Item) => number,
  startTime?: number,
): PagedListState<Item> => {
  if (startTime === undefined) return pages;
  const last = pages.listData?.at(-1);
  const isStartReached = last !== undefined && timeOf(last) < startTime;
  return {
    // Keeps rows without a time (NaN).
    ...filterPages(pages, (item) => !(timeOf(item) < startTime)),
    hasMore: pages.hasMore && !isStartReached,
  };
};
