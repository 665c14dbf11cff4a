import type { ListPage } from '@/component/list/usePagedList';
import { type Data, recordsOf, textOf } from '@/trade_api/orders/fields';
import type { Fields } from '@/trade_api/requests';

/** What a list of records is asked for. */
export interface Wanted {
  /** Sent with every page; where a page begins, the list knows better. */
  filterParams?: Fields;
  limit?: number;
  active?: boolean;
}

/** Pages that name the next one; "0" names none. */
export const pageWithCursor = <Item>(
  reply: Data,
  name: string,
  read: (row: Data) => Item,
): ListPage<Item> => {
  const cursor = textOf(reply.next_page_cursor);
  return { rows: recordsOf(reply[name]).map(read), next: cursor === '0' ? undefined : cursor };
};

export const sizeOf = ({ filterParams, limit = 10 }: Wanted) => Number(filterParams?.limit ?? limit);
