import { accountInfo } from '@/account/state/accountInfo';
import { OrderParamsFavType } from '@/bot/terms';
import { parseStored } from '@/network/store/json';
import { keyValueStore } from '@/platform/store/keyValueStore';
import type { DiyOrder } from './spotForm';

/**
 * A table that the user has saved on this device, to use it again for another martingale bot. Such a bot buys more of a coin each
 * time its price falls by a step: each row of the table is one of these purchases.
 */
export interface SavedOrderTable {
  favourite_id: string;
  favourite_type: keyof typeof OrderParamsFavType;
  title: string;
  data: { price_scale_param: readonly DiyOrder[] };
}

const storageKey = () => `martingale_books/${accountInfo.read().userId || 'guest'}`;
const allTables = (): SavedOrderTable[] =>
  parseStored<SavedOrderTable[]>(keyValueStore.get(storageKey())) ?? [];
const storeTables = (tables: readonly SavedOrderTable[]) =>
  keyValueStore.set(storageKey(), JSON.stringify(tables));

/** Tables whose orders have their own take-profit (`tp`) can't replace those without, so they are a type of their own. */
const tableTypeOf = (rows: readonly DiyOrder[]): SavedOrderTable['favourite_type'] =>
  rows.some(({ tp }) => tp !== undefined)
    ? OrderParamsFavType.smart_martingale
    : OrderParamsFavType.martingale;

/** Saved tables that can replace these rows: those of the same type, newest first. */
export const savedOrderTables = (rows: readonly DiyOrder[]): SavedOrderTable[] =>
  allTables().filter(({ favourite_type }) => favourite_type === tableTypeOf(rows));

/** Saves a table. Replaces one of the same type and name. */
export const saveOrderTable = (title: string, rows: readonly DiyOrder[]) => {
  const favourite_type = tableTypeOf(rows);
  const others = allTables().filter(
    (table) => table.title !== title || table.favourite_type !== favourite_type,
  );
  const favourite_id = `${favourite_type} ${title}`;
  storeTables([{ favourite_id, favourite_type, title, data: { price_scale_param: rows } }, ...others]);
};

export const removeOrderTable = (id: string) =>
  storeTables(allTables().filter(({ favourite_id }) => favourite_id !== id));
