import { LocalStorage } from '@/network/store/LocalStorage';

/** Forgotten with the user: see the area's card. */
const key = 'KEY_DEPOSIT_COIN_SEARCH_HISTORY';

/** The coins that the user has found by searching, the latest last. */
export const searchHistory = {
  read: (): string[] => {
    let coins: string[] = [];
    LocalStorage.getObject<unknown>(key).subscribe((stored) => {
      if (Array.isArray(stored)) coins = stored.map(String);
    });
    return coins;
  },
  add: (coin: string) => {
    const others = searchHistory.read().filter((other) => other !== coin);
    LocalStorage.setObject(key, [...others, coin]);
  },
  clear: () => LocalStorage.removeItem(key),
};
