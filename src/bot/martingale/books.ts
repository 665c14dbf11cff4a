import { accountInfo } from '@/account/state/accountInfo';
import { OrderParamsFavType } from '@/bot/terms';
import { parseStored } from '@/network/store/json';
import { keyValueStore } from '@/platform/store/keyValueStore';
import type { DiyOrder } from './request';

/** A table that the user keeps for later bots. It stays on this phone, and with its user. */
export interface Book {
  favourite_id: string;
  favourite_type: keyof typeof OrderParamsFavType;
  title: string;
  data: { price_scale_param: readonly DiyOrder[] };
}

const place = () => `martingale_books/${accountInfo.read().userId || 'guest'}`;
const allBooks = (): Book[] => parseStored<Book[]>(keyValueStore.get(place())) ?? [];
const keep = (books: readonly Book[]) => keyValueStore.set(place(), JSON.stringify(books));

/** Tables whose orders have a profit of their own fit smart trades alone. */
const bookTypeOf = (rows: readonly DiyOrder[]): Book['favourite_type'] =>
  rows.some(({ tp }) => tp !== undefined)
    ? OrderParamsFavType.smart_martingale
    : OrderParamsFavType.martingale;

/** The newest first. */
export const booksFor = (rows: readonly DiyOrder[]): Book[] =>
  allBooks().filter(({ favourite_type }) => favourite_type === bookTypeOf(rows));

/** A table that is saved under the name of another one takes its place. */
export const saveBook = (title: string, rows: readonly DiyOrder[]) => {
  const favourite_type = bookTypeOf(rows);
  const others = allBooks().filter((book) => book.title !== title || book.favourite_type !== favourite_type);
  const favourite_id = `${favourite_type} ${title}`;
  keep([{ favourite_id, favourite_type, title, data: { price_scale_param: rows } }, ...others]);
};

export const removeBook = (id: string) => keep(allBooks().filter(({ favourite_id }) => favourite_id !== id));
