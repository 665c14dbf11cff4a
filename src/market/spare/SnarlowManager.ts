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

// Spare: favourites of meme coins alone. The pages keep them among all others.

type List = readonly Collect[];

interface Write {
  pairs?: Collect | List;
  /** Shows the change and sends nothing: somebody else has sent it. */
  updateCacheOnly?: boolean;
}

interface Change {
  pairs: List;
  apply: (list: List) => List;
  send: (pairs: List) => Observable<unknown>;
}

const keyOf = ({ base, quote }: Collect) => `${base}/${quote}`;
const keysOf = (list: List) => new Set(list.map(keyOf));

/** Nothing for a guest. */
const readUserId = () => getTradeDependencyInstance().getUserId().pipe(first());

const getMemeCollectList = (): Observable<List> =>
  requestWithRetry(allCollectList, { name: 'getMemeCollectList', maxRetryCount: 3 });

/** What the server has last told or confirmed, and of whom: shown again when it can't be asked. */
let confirmed: { userId?: string; list: List } = { list: [] };
const confirm = (userId: string, change: (list: List) => List) => {
  confirmed = { userId, list: change(confirmed.userId === userId ? confirmed.list : []) };
};

const readList = (): Observable<List> =>
  defer(readUserId).pipe(
    switchMap((userId) =>
      userId
        ? getMemeCollectList().pipe(
            tap((list) => confirm(userId, () => list)),
            catchError(() => of(confirmed.userId === userId ? [...confirmed.list] : [])),
          )
        : of(guestFavourites.read()),
    ),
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
        ? send(pairs).pipe(tap(() => confirm(userId, apply)))
        : of(guestFavourites.write(apply(guestFavourites.read()))),
    ),
    map(() => true as const),
    // Also when the caller goes away before the answer.
    finalize(() => {
      SnarlowManager.writingCount -= 1;
      refreshMemeCollectList();
    }),
  );
};

/**
 * Keeps the user's favourite meme coins for whoever wants them alone. A change shows at once, before the server has
 * confirmed it. The app's own pages show the favourites of all markets, which the account keeps.
 */
export const SnarlowManager = {
  isInited: false,
  /** How many changes are on their way. */
  writingCount: 0,
  get collectListCache(): List {
    return memeFavourites.get();
  },

  initRefreshStream: () => {
    if (SnarlowManager.isInited) return;
    SnarlowManager.isInited = true;
    favouritesRefresh$.pipe(switchMap(() => timer(200).pipe(switchMap(readList)))).subscribe((list) => {
      // A list that was read while a change is on its way may lack it. The change's end asks again.
      if (SnarlowManager.writingCount === 0) memeFavourites.set(list);
    });
  },
  refreshMemeCollectList,
  getMemeCollectList,
  useMemeCollectList,

  /** New favourites go to the front, the last of them first. */
  addCollect: ({ pairs = [], updateCacheOnly }: Write): Observable<true> => {
    const added = [pairs].flat();
    const apply = (list: List) => {
      const known = keysOf(list);
      return [...added.filter((pair) => !known.has(keyOf(pair))).toReversed(), ...list];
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
