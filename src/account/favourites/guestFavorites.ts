import { type FavoriteSymbol, withoutPairs, withPairs } from '@/account/state/favouriteList';
import { StorageUtils } from '@/network/store/StorageUtils';

const key = 'KEY_GUEST_FAVORITE_SYMBOLS';

const save = (list: FavoriteSymbol[]) => {
  StorageUtils.setObject(key, list);
  return list;
};

/** Favourites stored on this device for guests. */
export const guestFavorites = {
  read: (): FavoriteSymbol[] => {
    const stored = StorageUtils.getObject<FavoriteSymbol[]>(key);
    return Array.isArray(stored) ? stored : [];
  },
  clear: () => StorageUtils.remove(key),
  add: (items: FavoriteSymbol | FavoriteSymbol[]) => save(withPairs(guestFavorites.read(), items)),
  remove: (item: FavoriteSymbol) => save(withoutPairs(guestFavorites.read(), [item])),
};
