import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { lastColumns } from '@/market/screens/list/columns';
import { type ListSorting, sortByVolume, userOrder } from '@/market/screens/list/listSorting';
import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { toEnumValue } from '@/network/answer/fields';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';

const storageKey = LocalStorageKey.MARKET_LIST_SORT_OBJECT;

/**
 * Returns `undefined` for a value of another version. `dynamicSortKey` isn't a sorting: it is what the last column of the list
 * shows, such as the price change or the funding rate.
 */
const readSorting = (stored: unknown): ListSorting | undefined => {
  if (!isRecord(stored)) return undefined;
  const key = toEnumValue(SymbolSortKey, stored.key);
  const method = toEnumValue(SortMethod, stored.method);
  const dynamicSortKey = toEnumValue(
    Object.keys(lastColumns) as (keyof typeof lastColumns)[],
    stored.dynamicSortKey,
  );
  if (key === 'unknown') return undefined;
  return {
    key,
    method,
    dynamicSortKey: dynamicSortKey === 'unknown' ? sortByVolume.dynamicSortKey : dynamicSortKey,
  };
};

/** The sorting that the user has selected on each tab of the market page. `defaults` has those of the other tabs. */
export const readSortings = <Tab extends string>(defaults: Record<Tab, ListSorting>) => {
  const { tabs, ...common } = StorageUtils.getObject<{ tabs?: unknown }>(storageKey) ?? {};
  const storedOf = (tab: string, defaultSorting: ListSorting) => {
    if (isRecord(tabs)) return tabs[tab];
    // Earlier versions stored one sorting for all markets. Favourites keep the user's order.
    return defaultSorting === userOrder ? undefined : common;
  };
  return Object.fromEntries(
    Object.entries<ListSorting>(defaults).map(([tab, sorting]) => [
      tab,
      readSorting(storedOf(tab, sorting)) ?? sorting,
    ]),
  ) as Record<Tab, ListSorting>;
};

/**
 * `last` is the sorting that the user has just selected. Its `key` and `method` are also stored in the format of earlier versions,
 * which can't read `tabs`.
 */
export const storeSortings = (tabs: Record<string, ListSorting>, last: ListSorting) =>
  StorageUtils.setObject(storageKey, { key: last.key, method: last.method, tabs });
