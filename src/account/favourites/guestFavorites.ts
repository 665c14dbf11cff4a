import { type FavoriteSymbol, withoutPairs, withPairs } from '@/account/state/favouriteList';
import { StorageUtils } from '@/network/store/StorageUtils';

const listKey = 'KEY_GUEST_FAVORITE_SYMBOLS';
const newPairsKey = 'KEY_GUEST_FAVORITE_SYMBOLS_NEW';

const readList = (key: string): FavoriteSymbol[] | undefined => {
  const stored = StorageUtils.getObject<FavoriteSymbol[]>(key);
  return Array.isArray(stored) ? stored : undefined;
};

const save = (change: (list: FavoriteSymbol[]) => FavoriteSymbol[]) => {
  // Must come first: without a stored list of new pairs, `readNew` returns the main list, which must not contain the change yet.
  StorageUtils.setObject(newPairsKey, change(guestFavorites.readNew()));
  const list = change(guestFavorites.read());
  StorageUtils.setObject(listKey, list);
  return list;
};

/** Favourites stored on this device for guests. They also stay there while a user is signed in. */
export const guestFavorites = {
  read: (): FavoriteSymbol[] => readList(listKey) ?? [],
  /**
   * Pairs that weren't copied to an account yet, which happens when the guest signs in. Earlier versions of the app had no separate
   * list for them: then, all pairs are new.
   */
  readNew: (): FavoriteSymbol[] => readList(newPairsKey) ?? guestFavorites.read(),
  clearNew: () => StorageUtils.setObject(newPairsKey, []),
  add: (items: FavoriteSymbol | FavoriteSymbol[]) => save((list) => withPairs(list, items)),
  remove: (item: FavoriteSymbol) => save((list) => withoutPairs(list, [item])),
};
