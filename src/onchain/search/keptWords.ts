import { createLiveValue } from '@/base/store/liveValue';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';

const mostWords = 8;

/** What the user has searched for in one place, the latest first, from run to run. */
const createKeptWords = (key: string) => {
  const read = (): readonly string[] => {
    const stored = StorageUtils.getObject<unknown>(key);
    return Array.isArray(stored) ? stored.filter((word) => typeof word === 'string') : [];
  };
  const words = createLiveValue(read());
  // A browser forgets what its user has searched for, once that one has left.
  userChange$.subscribe(() => queueMicrotask(() => words.set(read())));
  const change = (next: readonly string[]) => {
    words.set(next);
    StorageUtils.setObject(key, next);
  };
  return {
    use: words.use,
    add: (text: string) => {
      const word = text.trim();
      if (word) change([word, ...words.get().filter((other) => other !== word)].slice(0, mostWords));
    },
    clear: () => change([]),
  };
};
export type KeptWords = ReturnType<typeof createKeptWords>;

export const keptWords = {
  withdraw: createKeptWords('KEY_TRELM_SEARCH_WITHDRAW'),
  management: createKeptWords('KEY_TRELM_SEARCH_MANAGEMENT'),
  discover: createKeptWords('KEY_TRELM_SEARCH_DISCOVER'),
};
