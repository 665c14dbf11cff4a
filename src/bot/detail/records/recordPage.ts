import { EMPTY, expand, type Observable } from 'rxjs';
import { cursorOf, type Data, dataOf, recordsOf } from '@/network/answer/fields';

export interface RecordPage<Item> {
  records: readonly Item[];
  /** Names the next page; nothing, or an empty text, at the end. */
  next?: string | null;
}

/** Reads an answer that brings one page of a list. */
export const toPage =
  <Item>(read: (record: Data) => Item, list = 'results') =>
  (answer: unknown): RecordPage<Item> => ({
    records: recordsOf(dataOf(answer)[list]).map(read),
    next: cursorOf(dataOf(answer).next_page_token),
  });

/** Asks for one page after the other: to the end, or for so many. */
export const pageByPage = <Item>(
  ask: (token?: string) => Observable<RecordPage<Item>>,
  most = Infinity,
): Observable<RecordPage<Item>> =>
  ask().pipe(expand(({ next }, page) => (next && page + 1 < most ? ask(next) : EMPTY)));
