import { createLiveValue } from '@/base/store/liveValue';
import type { GridBotType } from '@/market/screens/search/strategies/aiStrategies';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';

/** Something that the user found and opened. */
export interface SearchedItem {
  /** The pair's key. */
  symbol: string;
  /** A grid bot of the pair, not the pair itself. */
  botType?: GridBotType;
}

const key = 'KEY_MARKET_SEARCH_HISTORY';
const mostItems = 12;

const isItem = (value: unknown): value is SearchedItem => isRecord(value) && typeof value.symbol === 'string';
const read = (): readonly SearchedItem[] => {
  const stored = StorageUtils.getObject<unknown>(key);
  return Array.isArray(stored) ? stored.filter(isItem) : [];
};

const history = createLiveValue(read());
// A browser forgets what its user has searched for, once that one has left.
userChange$.subscribe(() => queueMicrotask(() => history.set(read())));

const change = (items: readonly SearchedItem[]) => {
  history.set(items);
  StorageUtils.setObject(key, items);
};
const without = ({ symbol, botType }: SearchedItem) =>
  history.get().filter((item) => item.symbol !== symbol || item.botType !== botType);

/** What the user last found, the newest first, from run to run. */
export const searchHistory = {
  add: (item: SearchedItem) => change([item, ...without(item)].slice(0, mostItems)),
  remove: (item: SearchedItem) => change(without(item)),
  clear: () => change([]),
};

export const useSearchHistory = history.use;
