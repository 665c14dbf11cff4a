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
}

/** Records that come page by page. What has come stays when a later request fails, which `error` tells. */
export const useTokenPages = <Item>({ key, ask, read }: Options<Item>) => {
  const asked = usePages({
    key,
    ask,
    firstMark: '',
    nextMark: ({ page_token }) => page_token || undefined,
  });
  const { data, error, isLoading, isFetchingNextPage, hasNextPage } = asked;
  const isRefreshing = asked.isRefetching && !isFetchingNextPage;
  const list = data?.flatMap((page) => recordsOf(page.list).map(read));

  const stateOf = () => {
    if (isLoading || isRefreshing) return RefreshState.HeaderRefreshing;
    if (isFetchingNextPage) return RefreshState.FooterRefreshing;
    if (error) return RefreshState.Failure;
    if (!list?.length) return RefreshState.EmptyData;
    return hasNextPage ? RefreshState.Idle : RefreshState.NoMoreData;
  };

  return {
    list,
    error,
    refreshState: stateOf(),
    onRefresh: () => {
      if (!isRefreshing) void asked.refetch();
    },
    loadMore: () => {
      if (hasNextPage && !isLoading && !isFetchingNextPage) void asked.fetchNextPage();
    },
  };
};
export type TokenPages<Item> = ReturnType<typeof useTokenPages<Item>>;
