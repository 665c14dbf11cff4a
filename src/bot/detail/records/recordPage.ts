import { EMPTY, expand, type Observable } from 'rxjs';
import { type Data, toPageCursor, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';

export interface RecordPage<Item> {
  records: readonly Item[];
  /** Token of the next page. Undefined, null or empty on the last one. */
  next?: string | null;
}

/** Converts a response with one page of a list. `list`: name of the field that contains it. */
export const toPage =
  <Item>(read: (record: Data) => Item, list = 'results') =>
  (response: unknown): RecordPage<Item> => ({
    records: toRecordList(toRecordOrEmpty(response)[list]).map(read),
    next: toPageCursor(toRecordOrEmpty(response).next_page_token),
  });

/** Loads one page after another, up to a maximum number. Emits each page. */
export const pageByPage = <Item>(
  fetchPage: (token?: string) => Observable<RecordPage<Item>>,
  maxPages = Infinity,
): Observable<RecordPage<Item>> =>
  fetchPage().pipe(expand(({ next }, page) => (next && page + 1 < maxPages ? fetchPage(next) : EMPTY)));
