import { createLiveValue } from '@/base/store/liveValue';
import type { GridBotType } from '@/market/screens/search/strategies/aiStrategies';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';

/** A search result that the user has opened. */
export interface SearchHistoryItem {
  /** Key of the pair. */
  symbol: string;
  /** Type of the grid bot, if the user opened a bot instead of the pair. */
  botType?: GridBotType;
}

const key = 'KEY_MARKET_SEARCH_HISTORY';
const maxItems = 12;

const isItem = (value: unknown): value is SearchHistoryItem =>
  isRecord(value) && typeof value.symbol === 'string';
const read = (): readonly SearchHistoryItem[] => {
  const stored = StorageUtils.getObject<unknown>(key);
  return Array.isArray(stored) ? stored.filter(isItem) : [];
};

const history = createLiveValue(read());
// Read the history again after sign-out, which clears the storage in browsers. The microtask waits for that.
userChange$.subscribe(() => queueMicrotask(() => history.set(read())));

const save = (items: readonly SearchHistoryItem[]) => {
  history.set(items);
  StorageUtils.setObject(key, items);
};
const without = ({ symbol, botType }: SearchHistoryItem) =>
  history.get().filter((item) => item.symbol !== symbol || item.botType !== botType);

/** Stores the last opened search results, newest first. */
export const searchHistory = {
  add: (item: SearchHistoryItem) => save([item, ...without(item)].slice(0, maxItems)),
  remove: (item: SearchHistoryItem) => save(without(item)),
  clear: () => save([]),
};

export const useSearchHistory = history.use;
