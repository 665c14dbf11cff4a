import { parseStored } from '@/network/store/json';
import { pendingChangeStore } from './pendingChangeStore';

/** Reads a list from the store of pending changes. */
export const readStoredList = <Item>(name: string): Item[] => {
  const stored = parseStored<unknown>(pendingChangeStore.get(name));
  return Array.isArray(stored) ? stored : [];
};

/** Keeps the last `max` items, by default all. Resolves once they are stored. */
export const writeStoredList = (name: string, items: readonly unknown[], max = Infinity): Promise<void> =>
  pendingChangeStore.set(name, items.length ? JSON.stringify(items.slice(-max)) : undefined);
