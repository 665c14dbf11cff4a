import { type Data, requireList, toPageCursor, toRecordOrEmpty } from '@/network/answer/fields';
import type { ListPage } from '@/network/query/ListPage';

/** Parses a page of records, and the token of the next page. */
export const toListPage =
  <Item>(read: (record: Data) => Item) =>
  (response: unknown): ListPage<Item> => ({
    rows: requireList(response, 'list').map(read),
    next: toPageCursor(toRecordOrEmpty(response).page_token),
  });
