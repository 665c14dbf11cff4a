import { accountInfo } from '@/account/state/accountInfo';
import { OrderParamsFavType } from '@/bot/terms';
import { parseStored } from '@/network/store/json';
import { keyValueStore } from '@/platform/store/keyValueStore';
import type { DiyOrder } from './request';

/** A table of orders that the user has saved on this device. */
export interface SavedOrderTable {
  favourite_id: string;
  favourite_type: keyof typeof OrderParamsFavType;
  title: string;
  data: { price_scale_param: readonly DiyOrder[] };
}

const storageKey = () => `martingale_books/${accountInfo.read().userId || 'guest'}`;
const allBooks = (): SavedOrderTable[] =>
  parseStored<SavedOrderTable[]>(keyValueStore.get(storageKey())) ?? [];
const storeBooks = (books: readonly SavedOrderTable[]) =>
  keyValueStore.set(storageKey(), JSON.stringify(books));

/** Tables whose orders have their own take-profit can only be used for smart trades. */
const bookTypeOf = (rows: readonly DiyOrder[]): SavedOrderTable['favourite_type'] =>
  rows.some(({ tp }) => tp !== undefined)
    ? OrderParamsFavType.smart_martingale
    : OrderParamsFavType.martingale;

/** Saved tables of the same type, newest first. */
export const savedOrderTables = (rows: readonly DiyOrder[]): SavedOrderTable[] =>
  allBooks().filter(({ favourite_type }) => favourite_type === bookTypeOf(rows));

/** Replaces a table with the same name. */
export const saveOrderTable = (title: string, rows: readonly DiyOrder[]) => {
  const favourite_type = bookTypeOf(rows);
  const others = allBooks().filter((book) => book.title !== title || book.favourite_type !== favourite_type);
  const favourite_id = `${favourite_type} ${title}`;
  storeBooks([{ favourite_id, favourite_type, title, data: { price_scale_param: rows } }, ...others]);
};

export const removeOrderTable = (id: string) =>
  storeBooks(allBooks().filter(({ favourite_id }) => favourite_id !== id));
