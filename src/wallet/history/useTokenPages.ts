import { useMemo } from 'react';
import type { Observable } from 'rxjs';
import { pagedList } from '@/component/list/pagedList';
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
  const pages = usePages({
    key,
    ask,
    firstMark: '',
    nextMark: ({ page_token }) => page_token || undefined,
  });
  const { data, error } = pages;
  // Pages of bots are drawn with each price: thousands of records are read once.
  const list = useMemo(() => data?.flatMap((page) => recordsOf(page.list).map(read)), [data, read]);
  const { refreshState, refresh, loadMore } = pagedList(pages, list?.length);
  return { list, error, refreshState, onRefresh: () => void refresh(), loadMore };
};
export type TokenPages<Item> = ReturnType<typeof useTokenPages<Item>>;
