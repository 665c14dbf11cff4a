import type { ListPage } from '@/component/list/usePagedList';
import { type Data, recordsOf } from '@/trade_api/orders/fields';

/** A page of records, and the token of the page behind it. */
export interface TokenPage {
  list?: unknown;
  page_token?: string;
}

export const toListPage =
  <Item>(read: (record: Data) => Item) =>
  ({ list, page_token }: TokenPage): ListPage<Item> => ({
    rows: recordsOf(list).map(read),
    next: page_token,
  });
