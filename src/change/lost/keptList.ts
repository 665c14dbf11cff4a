import { parseStored } from '@/network/store/json';
import { keptChanges } from './keptChanges';

/** A list among the kept texts, of which the latest entries stay. */
export const readKeptList = <Item>(name: string): Item[] => {
  const stored = parseStored<unknown>(keptChanges.get(name));
  return Array.isArray(stored) ? stored : [];
};

/** Ends when it is written. */
export const writeKeptList = (name: string, items: readonly unknown[], most: number): Promise<void> =>
  keptChanges.set(name, items.length ? JSON.stringify(items.slice(-most)) : undefined);
