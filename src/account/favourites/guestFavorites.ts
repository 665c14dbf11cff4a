import { StorageUtils } from '@/network/store/StorageUtils';
import { type FavoriteSymbol, withoutPairs, withPairs } from './favouriteList';

const key = 'KEY_GUEST_FAVORITE_SYMBOLS';

interface GuestFavorite extends FavoriteSymbol {
  /** Who signed in first after the pair was added. Until it has joined this user's favourites it is nobody else's. */
  ownerId?: string;
  hasJoined?: boolean;
}

const change = (list: GuestFavorite[]) => {
  StorageUtils.setObject(key, list);
  return list;
};

/** The favourites of whoever uses the phone without an account. */
export const guestFavorites = {
  read: (): GuestFavorite[] => {
    const stored = StorageUtils.getObject<GuestFavorite[]>(key);
    return Array.isArray(stored) ? stored : [];
  },
  add: (items: FavoriteSymbol | FavoriteSymbol[]) => change(withPairs(guestFavorites.read(), items)),
  remove: (item: FavoriteSymbol) => change(withoutPairs(guestFavorites.read(), [item])),

  /** What is still to join the favourites of the user who has signed in. */
  claim: (userId: string): FavoriteSymbol[] =>
    change(
      guestFavorites.read().map((item) => (item.hasJoined ? item : { ownerId: userId, ...item })),
    ).filter(({ ownerId }) => ownerId === userId),
  /** The user's account has them all. Whose it was is nobody's business from then on. */
  settle: (userId: string) =>
    change(
      guestFavorites
        .read()
        .map(({ ownerId, ...item }) =>
          ownerId === userId ? { ...item, hasJoined: true } : { ...item, ownerId },
        ),
    ),
};
