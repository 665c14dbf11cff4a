import { type FavoriteSymbol, withoutPairs, withPairs } from '@/account/state/favouriteList';
import { StorageUtils } from '@/network/store/StorageUtils';

const key = 'KEY_GUEST_FAVORITE_SYMBOLS';

const change = (list: FavoriteSymbol[]) => {
  StorageUtils.setObject(key, list);
  return list;
};

/** The favourites of whoever uses the phone without an account. */
export const guestFavorites = {
  read: (): FavoriteSymbol[] => {
    const stored = StorageUtils.getObject<FavoriteSymbol[]>(key);
    return Array.isArray(stored) ? stored : [];
  },
  add: (items: FavoriteSymbol | FavoriteSymbol[]) => change(withPairs(guestFavorites.read(), items)),
  remove: (item: FavoriteSymbol) => change(withoutPairs(guestFavorites.read(), [item])),
};
