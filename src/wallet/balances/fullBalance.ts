import {
  catchError,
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
import { storedThenFresh } from '@/account/state/storedThenFresh';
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
import { lastBalancesKey } from './lastBalances';
import { loadBalances } from './loadBalances';
import { mergeBalanceData, toStreamUpdates, withoutZeroTotals } from './mergeBalances';
import { readBalances } from './readBalances';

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

/** Parses stored balances. Stored totals of 0 become `undefined`, as the first deposit may have arrived since. */
const readStored = (response: FullBalanceSnapshot): FullBalanceSnapshot =>
  // NaN isn't preserved in storage, so missing numbers are parsed again.
  withoutZeroTotals({ ...readBalances(response), isStored: true });

/**
 * Stores each response for the next start. With `isFirst`, the request is the first one after a start: the result emits the stored
 * balances, and then the response.
 */
const storeForNextStart = (
  response$: Observable<FullBalanceSnapshot>,
  isFirst: boolean,
): Observable<FullBalanceSnapshot> => {
  // `storedThenFresh` emits stored balances and responses alike. Only stored ones have to be parsed. They are recognized by not
  // being the object that the request has emitted.
  let freshResponse: FullBalanceSnapshot | undefined;
  const freshResponse$ = response$.pipe(tap((response) => (freshResponse = response)));
  return storedThenFresh(lastBalancesKey, freshResponse$, isFirst).pipe(
    map((response) => (response === freshResponse ? response : readStored(response))),
  );
};

/** Whether to request balances at a tick of the poll timer. `tick`: number of earlier ticks. */
const isPollDue = (tick: number): boolean => {
  // Views that show values need each poll, as the stream only updates amounts, and values also change with the prices. So do views
  // that are still loading.
  const needsEachPoll = visibleBalanceViews.always > 0;
  const isStreamEnough = !needsEachPoll && !hasLastRequestFailed.get() && isStreamConnected();
  if (!isStreamEnough) return true;
  // Requests balances at the first tick, and then at one in `idlePollFactor`.
  return tick % idlePollFactor === 0;
};

/** Requests balances, and stores them for the next start. See `storeForNextStart` for `isFirst`. */
const requestBalances = (app_lang: string, isFirst: boolean): Observable<FullBalanceSnapshot> => {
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
  return storeForNextStart(response$, isFirst);
};

/**
 * Requests balances at once, and then as often as the visible views need it. Changes from the stream are applied in between.
 * `lastSnapshot` is left from earlier views; it is undefined after a start of the app or a sign-in.
 */
const watchBalances = (
  app_lang: string,
  lastSnapshot?: FullBalanceSnapshot,
): Observable<FullBalanceSnapshot> => {
  const streamUpdates = accountWebSocket.getSpotBalanceObservable().pipe(mergeMap(toStreamUpdates));
  let isFirst = lastSnapshot === undefined;
  const requestNext = () => {
    const balances$ = requestBalances(app_lang, isFirst);
    isFirst = false;
    return balances$.pipe(catchError(() => EMPTY));
  };
  const requestTimes = merge(
    timer(0, balancePollInterval).pipe(filter(isPollDue)),
    valuesBecameVisible$,
    // The stream sends no totals, so they are requested after each change.
    streamUpdates.pipe(
      debounceTime(500),
      // Views in `afterChanges` show coins that the stream omits.
      filter(() => visibleBalanceViews.always > 0 || visibleBalanceViews.afterChanges > 0),
    ),
  );
  // Request times during a pending request are skipped. If they canceled it, frequent changes would do so again and again, and on a
  // slow connection, no response would ever arrive.
  const pollBalances = () => requestTimes.pipe(exhaustMap(requestNext));
  // A refresh, or missed updates of the stream, cancel a pending request, as its response may be outdated. The timer starts again,
  // and its first tick always sends a request.
  const polledResponses = merge(balanceRefreshes$, missedUpdates$).pipe(
    startWith(undefined),
    switchMap(pollBalances),
  );
  const refreshResponsesInLanguage = refreshResponses.pipe(
    filter((response) => response.app_lang === app_lang),
    map(({ snapshot }) => snapshot),
  );
  return merge(polledResponses, refreshResponsesInLanguage, streamUpdates).pipe(
    scan(mergeBalanceData, lastSnapshot),
    filter(isDefined),
  );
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
