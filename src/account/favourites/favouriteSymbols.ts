import { defer, finalize, forkJoin, map, type Observable, of, switchMap, takeUntil, tap } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { applyIfSameUser } from '@/account/state/applyIfSameUser';
import {
  type FavoriteSymbol,
  isSamePair,
  type Pair,
  TYPE_ACCOUNT_ADD_FAVORITE_SYMBOL,
  TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL,
  TYPE_ACCOUNT_REMOVE_FAVORITE_SYMBOL,
  TYPE_ACCOUNT_SET_TOP_FAVORITE_SYMBOL,
  withoutPairs,
} from '@/account/state/favouriteList';
import { dispatch } from '@/base/store/store';
import { defineRecord, id, requireList, text, toOptionalId } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { userChange$ } from '@/network/user/userChange';
import { chunkArray } from '@/network/values';
import { guestFavorites } from './guestFavorites';

/** Id of the exchange's own spot market. Favourites of other markets are ignored. */
const spotMarket = 'velkor.v2';
/** Maximum number of pairs per request. */
const batchSize = 20;

const isSignedIn = () => Boolean(accountInfo.read().userId);
const toItem = ({ base, quote }: Pair): FavoriteSymbol => ({ exchange: spotMarket, base, quote });

const urlOf = (operation: string) => `${getHostConfig().collectSymbolHost}/collect/${operation}/`;
const post = (operation: 'add' | 'cancel' | 'sort' | 'top', data: Record<string, unknown>) =>
  Network.post({ url: urlOf(operation), data, authType: AuthType.Access });

const postAll = (items: FavoriteSymbol[]) =>
  forkJoin(chunkArray(items, batchSize).map((list) => post('add', { list })));

const symbol = { read: (value: unknown) => (toOptionalId(value) ?? '').toUpperCase() };
const readFavourite = defineRecord({ base: symbol, quote: symbol, exchange: id(), market: text() });

/** `need_meme`: the server omits meme coins by default. Responses contain the id of the market as `market` or `exchange`. */
const requestList = () =>
  Network.get({ url: urlOf('list'), data: { need_meme: 1 }, authType: AuthType.Access }).pipe(
    map((response) =>
      requireList(response, 'list')
        .map(readFavourite)
        .filter(({ market, exchange }) => market === spotMarket || exchange === spotMarket),
    ),
  );

/** Sorts a list like `pairs`. Items that are missing there follow at the end. */
const sortLike = (list: FavoriteSymbol[], pairs: Pair[]) => {
  const indexOf = (item: Pair) => {
    const index = pairs.findIndex(isSamePair(item));
    return index === -1 ? pairs.length : index;
  };
  return list.toSorted((first, second) => indexOf(first) - indexOf(second));
};

/**
 * Updates the store after a change, unless another user has signed in since this call. So call it when the request is sent, not
 * earlier. Passes errors on, unlike `applyIfSameUser`.
 */
const updateIfSameUser = (update: () => void) => {
  const { userId } = accountInfo.read();
  return tap(() => {
    if (accountInfo.read().userId === userId) update();
  });
};

/** Favourite pairs, stored on the server for signed-in users and on the device for guests. */
export const favouriteSymbols = {
  refreshFavoriteSymbols: (onEnd?: () => void) => {
    const list = defer(() => (isSignedIn() ? requestList() : of(guestFavorites.read())));
    applyIfSameUser(list.pipe(finalize(() => onEnd?.())), (favoriteSymbols) =>
      dispatch(TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL, { favoriteSymbols }),
    );
  },

  /** Adds the pair at the end of the list, where the server adds single pairs. */
  addFavoriteSymbol: (base: string, quote: string): Observable<unknown> =>
    defer(() => {
      const item = toItem({ base, quote });
      const addRequest = isSignedIn() ? post('add', { list: [item] }) : of(guestFavorites.add(item));
      return addRequest.pipe(updateIfSameUser(() => dispatch(TYPE_ACCOUNT_ADD_FAVORITE_SYMBOL, item)));
    }),

  /** Adds several pairs at the start of the list, where the server adds them. */
  addFavoriteSymbols: (pairs: Pair[]): Observable<unknown> =>
    defer(() => {
      const items = pairs.map(toItem);
      const addRequest: Observable<unknown> = isSignedIn() ? postAll(items) : of(guestFavorites.add(items));
      return addRequest.pipe(updateIfSameUser(() => dispatch(TYPE_ACCOUNT_ADD_FAVORITE_SYMBOL, items)));
    }),

  removeFavoriteSymbol: (base: string, quote: string): Observable<unknown> =>
    defer(() => {
      const item = toItem({ base, quote });
      const removeRequest = isSignedIn() ? post('cancel', { list: [item] }) : of(guestFavorites.remove(item));
      return removeRequest.pipe(
        updateIfSameUser(() => dispatch(TYPE_ACCOUNT_REMOVE_FAVORITE_SYMBOL, { base, quote })),
      );
    }),

  /**
   * Saves the edited list. Only for signed-in users: guests can't change the order. `pairs`: the remaining favourites in their new
   * order. If it is empty, only `removedPairs` are removed, and the order stays.
   */
  sortFavoriteSymbols: (pairs: Pair[], removedPairs: Pair[] = []): Observable<unknown> =>
    defer(() => {
      const removed = removedPairs.map(toItem);
      // The server replaces its list by the sent one, unless that is empty. To keep what other devices have added and removed, this
      // sorts the server's latest list instead of sending `pairs`.
      const sortedList = pairs.length
        ? requestList().pipe(
            map((current) => sortLike(withoutPairs(current, removed), pairs).map(toItem)),
            // The order must not be saved for the next user.
            takeUntil(userChange$),
          )
        : of([]);
      return sortedList.pipe(
        switchMap((list) =>
          post('sort', { list, del_list: removed }).pipe(
            updateIfSameUser(() => {
              if (pairs.length) dispatch(TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL, { favoriteSymbols: list });
              if (removed.length) dispatch(TYPE_ACCOUNT_REMOVE_FAVORITE_SYMBOL, removed);
            }),
          ),
        ),
      );
    }),

  /** Moves the pair to the start of the list. Like sorting, only for signed-in users. */
  setTopFavoriteSymbol: (base: string, quote: string): Observable<unknown> =>
    defer(() =>
      post('top', { coin: toItem({ base, quote }) }).pipe(
        updateIfSameUser(() => dispatch(TYPE_ACCOUNT_SET_TOP_FAVORITE_SYMBOL, { base, quote })),
      ),
    ),
};

/** Copies the favourites of a guest who has signed in to the account. After an error, the next start tries again. */
export const copyGuestFavorites = () => {
  const pairs = guestFavorites.readNew();
  if (pairs.length)
    favouriteSymbols.addFavoriteSymbols(pairs).subscribe({ next: guestFavorites.clearNew, error: () => {} });
};

/** Favourites of a new account. */
export const defaultFavoriteList: Pair[] = ['BTC', 'ETH', 'BNB'].map((base) => ({ base, quote: 'USDT' }));

/** Called after a sign-up. Ignores errors, as the reloaded list shows which pairs were added. */
export const addDefaultFavoriteSymbols = () => {
  forkJoin(defaultFavoriteList.map(({ base, quote }) => favouriteSymbols.addFavoriteSymbol(base, quote)))
    .pipe(finalize(() => favouriteSymbols.refreshFavoriteSymbols()))
    .subscribe({ error: () => {} });
};
