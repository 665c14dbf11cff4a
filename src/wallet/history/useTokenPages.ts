import type { Observable } from 'rxjs';
import { RefreshState } from '@/component/list/RefreshState';
import { type Data, recordsOf } from '@/trade_api/orders/fields';
import { usePages } from '@/network/query/useQuery';

/** A page of records, and the token of the page behind it. */
export interface TokenPage {
  list?: unknown;
  page_token?: string;
}

interface Options<Item> {
  key: readonly unknown[];
  /** The first page for no token. */
  ask: (page_token: string) => Observable<TokenPage>;
  read: (record: Data) => Item;
  enabled?: boolean;
}

/** Records that come page by page. What has come stays when a later request fails, which `error` tells. */
export const useTokenPages = <Item>({ key, ask, read, enabled = true }: Options<Item>) => {
  const asked = usePages({
    key,
    ask,
    firstMark: '',
    nextMark: ({ page_token }) => page_token || undefined,
    enabled,
  });
  const { data, error, isFetchingNextPage: loadMoreIng, hasNextPage: hasMore } = asked;
  const loading = asked.isLoading;
  const refreshing = asked.isRefetching && !loadMoreIng;
  const list = data?.flatMap((page) => recordsOf(page.list).map(read));

  const stateOf = () => {
    if (loading || refreshing) return RefreshState.HeaderRefreshing;
    if (loadMoreIng) return RefreshState.FooterRefreshing;
    if (error) return RefreshState.Failure;
    if (!list?.length) return RefreshState.EmptyData;
    return hasMore ? RefreshState.Idle : RefreshState.NoMoreData;
  };

  return {
    list,
    error,
    loading,
    refreshing,
    loadMoreIng,
    hasMore,
    refreshState: stateOf(),
    onRefresh: () => {
      if (!refreshing) void asked.refetch();
    },
    loadMore: () => {
      if (hasMore && !loading && !loadMoreIng) void asked.fetchNextPage();
    },
  };
};
export type TokenPages<Item> = ReturnType<typeof useTokenPages<Item>>;
