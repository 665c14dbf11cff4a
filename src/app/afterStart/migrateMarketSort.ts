import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';

const key = LocalStorageKey.MARKET_LIST_SORT_OBJECT;

/** Earlier versions stored the sort order of the market list in a different store. */
export const migrateMarketSort = () => {
  if (StorageUtils.getString(key) !== undefined) return;
  LocalStorage.getObject<{ key?: unknown; method?: unknown }>(key).subscribe((sort) => {
    if (!sort?.key || !sort.method) return;
    StorageUtils.setObject(key, sort);
    LocalStorage.removeItem(key);
  });
};
