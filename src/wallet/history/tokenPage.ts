import type { ListPage } from '@/component/list/usePagedList';
import { cursorOf, type Data, dataOf, requireList } from '@/network/answer/fields';

/** Parses a page of records, and the token of the next page. */
export const toListPage =
  <Item>(read: (record: Data) => Item) =>
  (answer: unknown): ListPage<Item> => ({
    rows: requireList(answer, 'list').map(read),
    next: cursorOf(dataOf(answer).page_token),
  });
