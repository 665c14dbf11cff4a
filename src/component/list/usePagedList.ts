import { useEffect, useMemo } from 'react';
import type { Observable } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { usePages } from '@/network/query/useQuery';

/** One page of a list. */
export interface ListPage<Item, Mark = string> {
  rows: readonly Item[];
  /** What the page behind it is asked with; nothing at the end. */
  next?: Mark | null;
}

/** A list that grows page by page, as every view of it takes it. */
export interface Paged<Item> {
  /** Of all pages so far; nothing until the first is there. */
  listData?: readonly Item[];
  pageCount: number;
  /** Why the last request has failed. What had come before stays. */
  error?: unknown;
  /** The request that failed was for a further page: the rows that are shown are fresh. */
  hasMoreFailed: boolean;
  /** All pages are being read, for the first time or again. */
  refreshing: boolean;
  /** A further page is on its way. */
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

/** How a list stands whose rows its owner has made of the pages. */
export const usePaged = <Item>(pages: Pages, listData: readonly Item[] | undefined): Paged<Item> => {
  const { error, isFetching, isFetchingNextPage, hasNextPage, refetch, fetchNextPage } = pages;
  const pageCount = pages.data?.length ?? 0;
  const hasMoreFailed = pages.isFetchNextPageError;
  return useMemo(
    () => ({
      listData,
      pageCount,
      error: error ?? undefined,
      hasMoreFailed,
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
      hasMoreFailed,
      isFetching,
      isFetchingNextPage,
      hasNextPage,
      refetch,
      fetchNextPage,
    ],
  );
};

export interface PagedQuestion<Item, Mark = string> {
  /** Names the list: all that its pages depend on. */
  key: Question<unknown>['key'];
  /** Asks for the first page without a mark. */
  ask: (mark?: Mark) => Observable<ListPage<Item, Mark>>;
  enabled?: boolean;
}

/** The one way to a list that the servers give page by page. */
export const usePagedList = <Item, Mark = string>({ key, ask, enabled }: PagedQuestion<Item, Mark>) => {
  const pages = usePages<ListPage<Item, Mark>, Mark | undefined>({
    key,
    ask,
    firstMark: undefined,
    nextMark: ({ next }) => next ?? undefined,
    enabled,
  });
  const { data } = pages;
  return usePaged(
    pages,
    useMemo(() => data?.flatMap(({ rows }) => rows), [data]),
  );
};

/** The same list, of which all pages are read: for sums, and where it is looked through. */
export const useAllPages = <Item>(pages: Paged<Item>): Paged<Item> => {
  const { hasMore, hasMoreFailed, refreshing, loading, loadMore } = pages;
  useEffect(() => {
    if (hasMore && !hasMoreFailed && !refreshing && !loading) loadMore();
  }, [hasMore, hasMoreFailed, refreshing, loading, loadMore]);
  return pages;
};

/** The same list, with some of its rows only. */
export const only = <Item>(pages: Paged<Item>, isShown: (item: Item) => boolean): Paged<Item> => ({
  ...pages,
  listData: pages.listData?.filter(isShown),
});

/** The same list, whose newest rows come first, from a time on: older pages aren't read. */
export const since = <Item>(
  pages: Paged<Item>,
  timeOf: (item: Item) => number,
  startTime?: number,
): Paged<Item> => {
  if (startTime === undefined) return pages;
  const last = pages.listData?.at(-1);
  const isReached = last !== undefined && timeOf(last) < startTime;
  return {
    ...only(pages, (item) => !(timeOf(item) < startTime)),
    hasMore: pages.hasMore && !isReached,
  };
};
