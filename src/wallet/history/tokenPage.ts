import type { ListPage } from '@/component/list/usePagedList';
import { type Data, requireList, toPageCursor, toRecordOrEmpty } from '@/network/answer/fields';

/** Parses a page of records, and the token of the next page. */
export const toListPage =
  <Item>(read: (record: Data) => Item) =>
  (answer: unknown): ListPage<Item> => ({
    rows: requireList(answer, 'list').map(read),
    next: toPageCursor(toRecordOrEmpty(answer).page_token),
  });
