import {
  catchError,
  concat,
  debounceTime,
  EMPTY,
  exhaustMap,
  filter,
  first,
  map,
  merge,
  mergeMap,
  type Observable,
  scan,
  startWith,
  Subject,
  switchMap,
  takeUntil,
  tap,
  timer,
} from 'rxjs';
import { isStreamConnected, missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { createLiveValue } from '@/base/store/liveValue';
import { createUserValues, useUserValue } from '@/base/store/userValue';
import { userChange$ } from '@/network/user/userChange';
import {
  balancePollInterval,
  idlePollFactor,
  useBalancePolling,
  valuesBecameVisible$,
  visibleBalanceViews,
} from './balancePace';
import type { FullBalanceSnapshot } from './balanceRecords';
import { loadBalances } from './loadBalances';
import { mergeBalanceData, toStreamUpdates } from './mergeBalances';
import { storeResponses, storedBalances$ } from './storedBalances';

// The user's balances, which all views share. After a start of the app, the stored ones are shown first. Then they are requested,
// and again every few seconds while a view shows values. In between, the account stream reports changed amounts.

/** Emits when `RefreshBalancesFull` is called, after changes that the stream doesn't report. */
export const balanceRefreshes$ = new Subject<void>();
/** Responses to `RefreshBalancesFullObservable`, which update all views. */
const refreshResponses = new Subject<{ app_lang: string; snapshot: FullBalanceSnapshot }>();

const isDefined = <Value>(value: Value | undefined): value is Value => value !== undefined;

/** Time of the latest response. */
let loadedAt = 0;
const hasLastRequestFailed = createLiveValue(false);
const lastError = createLiveValue<unknown>(undefined);
const clearError = () => {
  hasLastRequestFailed.set(false);
  lastError.set(undefined);
};
const setError = (error: unknown) => {
  lastError.set(error);
  hasLastRequestFailed.set(true);
};
userChange$.subscribe(clearError);
/** Whether the last request has failed, so that displayed balances may be old. */
export const useBalancesStale = hasLastRequestFailed.use;
/** Error of the last request. */
export const useBalancesError = lastError.use;

/**
 * Views that show values need each poll: the stream only updates amounts, and values also change with the prices. So do views that
 * are still loading.
 */
const isEachPollNeeded = () => visibleBalanceViews.always > 0;
/** Some views only need a request after a change, as they show coins that the stream omits. */
const isRequestNeededAfterChange = () => isEachPollNeeded() || visibleBalanceViews.afterChanges > 0;

/** Whether to request balances at a tick of the poll timer. `tick`: number of earlier ticks. */
const isPollDue = (tick: number): boolean => {
  const isStreamEnough = !isEachPollNeeded() && !hasLastRequestFailed.get() && isStreamConnected();
  if (!isStreamEnough) return true;
  // Requests balances at the first tick, and then at one in `idlePollFactor`.
  return tick % idlePollFactor === 0;
};

/** Emits each time at which the visible views need new balances. The first time is at once. */
const requestTimes = (streamUpdates$: Observable<unknown>): Observable<unknown> =>
  merge(
    timer(0, balancePollInterval).pipe(filter(isPollDue)),
    valuesBecameVisible$,
    // The stream sends no totals, so they are requested after each change.
    streamUpdates$.pipe(debounceTime(500), filter(isRequestNeededAfterChange)),
  );

/** Requests balances once, and stores them for the next start. Completes without a value if the request fails. */
const requestBalances = (app_lang: string): Observable<FullBalanceSnapshot> => {
  const response$ = loadBalances(app_lang).pipe(
    tap({
      next: () => {
        loadedAt = Date.now();
        clearError();
      },
      error: setError,
    }),
    // Keeps the known balances of an account that is missing in the response, so that they are stored again.
    map((response) => mergeBalanceData(fullBalanceOf(app_lang).read(), response) ?? response),
  );
  return storeResponses(response$).pipe(catchError(() => EMPTY));
};

/** Requests balances at once, and then as often as the visible views need it. */
const pollBalances = (
  app_lang: string,
  streamUpdates$: Observable<unknown>,
): Observable<FullBalanceSnapshot> => {
  // `exhaustMap` skips the times during a pending request. If they canceled it, frequent changes would do so again and again, and on
  // a slow connection, no response would ever arrive.
  const poll = () => requestTimes(streamUpdates$).pipe(exhaustMap(() => requestBalances(app_lang)));
  // After a refresh, or missed updates of the stream, the response to a pending request may be outdated. So `switchMap` cancels it,
  // and starts again.
  return merge(balanceRefreshes$, missedUpdates$).pipe(startWith(undefined), switchMap(poll));
};

/**
 * Merges the balances from all sources. `lastSnapshot` is left from earlier views; it is undefined after a start of the app or a
 * sign-in.
 */
const watchBalances = (
  app_lang: string,
  lastSnapshot?: FullBalanceSnapshot,
): Observable<FullBalanceSnapshot> => {
  const streamUpdates$ = accountWebSocket.getSpotBalanceObservable().pipe(mergeMap(toStreamUpdates));
  const polledBalances$ = pollBalances(app_lang, streamUpdates$);
  const refreshedBalances$ = refreshResponses.pipe(
    filter((response) => response.app_lang === app_lang),
    map(({ snapshot }) => snapshot),
  );
  return merge(
    lastSnapshot ? polledBalances$ : concat(storedBalances$, polledBalances$),
    refreshedBalances$,
    streamUpdates$,
  ).pipe(scan(mergeBalanceData, lastSnapshot), filter(isDefined));
};

/** Balances of the signed-in user, with titles in the given language. */
export const fullBalanceOf = createUserValues(watchBalances);

/** Emits the balances once, without a request of its own: a view must poll them. Waits for the next response if they are old. */
export const polledBalances = (app_lang: string): Observable<FullBalanceSnapshot> =>
  fullBalanceOf(app_lang).values$.pipe(
    first(({ isStored }) => !isStored && Date.now() - loadedAt < balancePollInterval),
  );

/** Balances with current values. Forms that only need amounts use `useCoinBalances`. */
export const useBalancesFull = (app_lang: string, active = true): FullBalanceSnapshot | undefined => {
  useBalancePolling('always', active);
  return useUserValue(fullBalanceOf(app_lang), active);
};

/** Requests the balances again for all visible views. Call this after changes that the stream doesn't report. */
export const RefreshBalancesFull = () => balanceRefreshes$.next();

/** Like `RefreshBalancesFull`, for callers that need the response: the result fails if the request does. */
export const RefreshBalancesFullObservable = (app_lang: string): Observable<FullBalanceSnapshot> =>
  loadBalances(app_lang).pipe(
    // Prevents a late response from being shown to the next user.
    takeUntil(userChange$),
    tap((snapshot) => {
      clearError();
      refreshResponses.next({ app_lang, snapshot });
    }),
  );
