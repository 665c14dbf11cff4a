import { type Data, recordsOf, textOf } from '@/trade_api/orders/fields';

export interface RecordPage<Item> {
  records: readonly Item[];
  /** Names the next page; nothing, or an empty text, at the end. */
  next?: string | null;
}

/** Reads an answer that brings one page of a list. */
export const toPage =
  <Item>(read: (record: Data) => Item, list = 'results') =>
  (answer: Data): RecordPage<Item> => ({
    records: recordsOf(answer[list]).map(read),
    next: textOf(answer.next_page_token),
  });
