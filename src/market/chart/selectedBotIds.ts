import { useState } from 'react';
import { createLiveValue } from '@/base/store/liveValue';
import { StorageUtils } from '@/network/store/StorageUtils';

interface ChartOwner {
  userId?: string;
  isFuture: boolean;
}

/** Storage key of the selection for a pair. */
const keyOf = (base: string, quote: string, { userId, isFuture }: ChartOwner) =>
  `uid_${userId || 'guest'}_${isFuture ? 'future' : 'spot'}_${base}_${quote}_showing_bots`;

const read = (key: string): string[] | undefined => {
  const stored = StorageUtils.getObject<unknown>(key);
  return Array.isArray(stored) ? stored.map(String) : undefined;
};

/** Bots whose orders are shown in a pair's chart. Undefined before the first selection. */
export const getSelectedBotIds = (base: string, quote: string, owner: ChartOwner) =>
  read(keyOf(base, quote, owner));

/** Only stores the selection. Open charts show it after they reload, unlike after the setter of `useSelectedBotIds`. */
export const setSelectedBotIds = (base: string, quote: string, ids: string[], owner: ChartOwner) =>
  StorageUtils.setObject(keyOf(base, quote, owner), ids);

/** Incremented by the hook's setter, so that open charts reload the selection. */
const selectionCount = createLiveValue(0);
const useSelectionCount = selectionCount.use;

/** Returns the selected bots, a setter, and a function that reloads them. Setting `undefined` removes the selection. */
export const useSelectedBotIds = (base: string, quote: string, owner: ChartOwner) => {
  const key = keyOf(base, quote, owner);
  const count = useSelectionCount();
  const [cached, setCached] = useState(() => ({ key, count, ids: getSelectedBotIds(base, quote, owner) }));
  const reload = () => setCached({ key, count, ids: getSelectedBotIds(base, quote, owner) });
  if (cached.key !== key || cached.count !== count) reload();
  const set = (ids?: string[]) => {
    if (ids) setSelectedBotIds(base, quote, ids, owner);
    else StorageUtils.remove(key);
    selectionCount.set(selectionCount.get() + 1);
  };
  return [cached.ids, set, reload] as const;
};
