import { currentValueOf } from '@/network/store/currentValueOf';
import { userChange$ } from '@/network/user/userChange';
import { createLiveValue } from './liveValue';
import { LocalStorage } from './LocalStorage';

/** Stores the user's latest searches. The keys end in "_SEARCH_HISTORY", by which the sign-out removes them. */
export const createSearchHistory = (key: `KEY_${string}_SEARCH_HISTORY`, max = Infinity) => {
  const read = (): readonly string[] => {
    const stored = currentValueOf(LocalStorage.getObject<unknown>(key));
    return Array.isArray(stored) ? stored.filter((entry) => typeof entry === 'string') : [];
  };
  // Stored with the latest at the end.
  const words = createLiveValue(read());
  // Reads later, as the sign-out deletes the stored searches only after this event.
  userChange$.subscribe(() => queueMicrotask(() => words.set(read())));
  const change = (next: readonly string[]) => {
    words.set(next);
    LocalStorage.setObject(key, next);
  };
  return {
    /** Returns the latest first. */
    use: () => words.use().toReversed(),
    add: (text: string) => {
      const entry = text.trim();
      if (entry) change([...words.get().filter((other) => other !== entry), entry].slice(-max));
    },
    clear: () => change([]),
  };
};
export type StoredSearches = ReturnType<typeof createSearchHistory>;
