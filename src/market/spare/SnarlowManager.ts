// Spare: part of this area's interface, but no page uses it at present. Pages store favourite meme coins with all other favourites.
// Here, they have lists of their own: `memeFavourites` is displayed, `confirmed` is the server's list for a signed-in user, and
// `guestFavourites` is stored on the device for guests.

import {
  catchError,
  defer,
  EMPTY,
  finalize,
  first,
  map,
  type Observable,
  of,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { addMemeCollect, allCollectList, type Collect, removeMemeCollect } from './collectRequests';
import { favouritesRefresh$, guestFavourites, memeFavourites } from './memeFavourites';
import { refreshMemeCollectList, useMemeCollectList } from './useMemeCollectList';

type List = readonly Collect[];

interface Write {
  pairs?: Collect | List;
  /** Updates only the displayed list, as another caller has sent the change. */
  updateCacheOnly?: boolean;
}

interface Change {
  pairs: List;
  /** Changes a list in the same way as the server: the displayed list at once, and `confirmed` after the response. */
  apply: (list: List) => List;
  send: (pairs: List) => Observable<unknown>;
}

const keyOf = ({ base, quote }: Collect) => `${base}/${quote}`;
const keysOf = (list: List) => new Set(list.map(keyOf));

/** Emits `undefined` for guests. */
const readUserId = () => getTradeDependencyInstance().getUserId().pipe(first());

const getMemeCollectList = (): Observable<List> =>
  requestWithRetry(allCollectList, { name: 'getMemeCollectList', maxRetryCount: 3 });

/** The last list that the server has sent or confirmed, and its user. Shown while requests fail. */
let confirmed: { userId?: string; list: List } = { list: [] };
const confirmedListOf = (userId: string): List => (confirmed.userId === userId ? confirmed.list : []);
const saveConfirmed = (userId: string, change: (list: List) => List) => {
  confirmed = { userId, list: change(confirmedListOf(userId)) };
};

const readListOfUser = (userId: string): Observable<List> =>
  getMemeCollectList().pipe(
    tap((list) => saveConfirmed(userId, () => list)),
    catchError(() => of([...confirmedListOf(userId)])),
  );

const readList = (): Observable<List> =>
  defer(readUserId).pipe(
    switchMap((userId) => (userId ? readListOfUser(userId) : of(guestFavourites.read()))),
    catchError(() => EMPTY),
  );

const write = ({ pairs, apply, send }: Change, updateCacheOnly = false): Observable<true> => {
  if (!pairs.length) return of(true);
  memeFavourites.set(apply(memeFavourites.get()));
  if (updateCacheOnly) {
    refreshMemeCollectList();
    return of(true);
  }
  return defer(() => {
    SnarlowManager.writingCount += 1;
    return readUserId();
  }).pipe(
    switchMap((userId) =>
      userId
        ? send(pairs).pipe(tap(() => saveConfirmed(userId, apply)))
        : of(guestFavourites.write(apply(guestFavourites.read()))),
    ),
    map(() => true as const),
    // Also runs if the caller unsubscribes before the response.
    finalize(() => {
      SnarlowManager.writingCount -= 1;
      refreshMemeCollectList();
    }),
  );
};

/** Manages the user's favourite meme coins. Changes are shown immediately, before the server has confirmed them. */
export const SnarlowManager = {
  isInited: false,
  /** Number of changes that are being saved. */
  writingCount: 0,
  get collectListCache(): List {
    return memeFavourites.get();
  },

  initRefreshStream: () => {
    if (SnarlowManager.isInited) return;
    SnarlowManager.isInited = true;
    // Waits shortly, so that refreshes in quick succession send one request.
    favouritesRefresh$.pipe(switchMap(() => timer(200).pipe(switchMap(readList)))).subscribe((list) => {
      // Ignore lists loaded during a change, as they may lack it. The list is loaded again after the change.
      if (SnarlowManager.writingCount === 0) memeFavourites.set(list);
    });
  },
  refreshMemeCollectList,
  getMemeCollectList,
  useMemeCollectList,

  /** Adds favourites to the front of the list, the last one first. */
  addCollect: ({ pairs = [], updateCacheOnly }: Write): Observable<true> => {
    const added = [pairs].flat();
    const apply = (list: List) => {
      const existingKeys = keysOf(list);
      const newPairs = added.filter((pair) => !existingKeys.has(keyOf(pair)));
      return [...newPairs.toReversed(), ...list];
    };
    return write({ pairs: added, apply, send: addMemeCollect }, updateCacheOnly);
  },

  removeCollect: ({ pairs = [], updateCacheOnly }: Write): Observable<true> => {
    const removed = [pairs].flat();
    const keys = keysOf(removed);
    const apply = (list: List) => list.filter((pair) => !keys.has(keyOf(pair)));
    return write({ pairs: removed, apply, send: removeMemeCollect }, updateCacheOnly);
  },
};

SnarlowManager.initRefreshStream();
refreshMemeCollectList();
