import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';
import { userChange$ } from '@/network/user/userChange';
import { createLiveValue } from './liveValue';

/** What the user has searched for in one place, from run to run. The sign-out forgets what has such a key. */
export const createKeptWords = (key: `KEY_${string}_SEARCH_HISTORY`, most = Infinity) => {
  const read = (): readonly string[] => {
    const stored = currentValueOf(LocalStorage.getObject<unknown>(key));
    return Array.isArray(stored) ? stored.filter((word) => typeof word === 'string') : [];
  };
  // The latest last, as they are stored.
  const words = createLiveValue(read());
  userChange$.subscribe(() => queueMicrotask(() => words.set(read())));
  const change = (next: readonly string[]) => {
    words.set(next);
    LocalStorage.setObject(key, next);
  };
  return {
    /** The latest first. */
    use: () => words.use().toReversed(),
    add: (text: string) => {
      const word = text.trim();
      if (word) change([...words.get().filter((other) => other !== word), word].slice(-most));
    },
    clear: () => change([]),
  };
};
export type KeptWords = ReturnType<typeof createKeptWords>;
