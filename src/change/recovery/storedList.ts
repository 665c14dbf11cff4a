import { parseStored } from '@/network/store/json';
import { pendingChangeStore } from './pendingChangeStore';

/** A list among the kept texts, of which the latest entries stay. */
export const readStoredList = <Item>(name: string): Item[] => {
  const stored = parseStored<unknown>(pendingChangeStore.get(name));
  return Array.isArray(stored) ? stored : [];
};

/** Ends when it is written. */
export const writeStoredList = (name: string, items: readonly unknown[], most: number): Promise<void> =>
  pendingChangeStore.set(name, items.length ? JSON.stringify(items.slice(-most)) : undefined);
