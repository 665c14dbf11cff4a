import { focusManager, QueryClient, type QueryState } from '@tanstack/react-query';
import { from, fromEvent, lastValueFrom, type Observable, takeUntil, tap } from 'rxjs';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { isCodeMissing } from '@/network/isCodeMissing';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { keepErrorsDuringRetries } from './keepErrors';
import { sentQueries$ } from './waitForQueries';

// Cache for responses of the servers. Data layers define requests as `ServerQuery`. `queryClient` decides how long their responses
// are used, and which failed requests are repeated. `toReactQueryOptions` converts a `ServerQuery` for this client.

export interface ServerQuery<Answer> {
  /** Identifies the response, from general to specific: `['address', coin, chain]`. */
  key: readonly unknown[];
  /** May emit several values, such as a stored copy first. Each is shown, and the last one is cached. */
  queryFn: () => Observable<Answer> | Promise<Answer>;
  /** Milliseconds for which the cached response is used without a new request. Default: 1000. */
  staleTime?: number;
}

/** Wraps responses, since `undefined` is a valid one. */
export interface CachedResponse<Answer> {
  answer: Answer;
}

/** Whether no server has responded: the connection failed, or a part of the app could not be loaded. */
const hasNoResponse = (error: unknown) =>
  (isRecord(error) && error.isUnknown === true) || isCodeMissing(error);

/** Errors returned by a server are final, and requests that timed out (ECONNABORTED) were already repeated. */
const isWorthRetrying = (error: unknown) =>
  hasNoResponse(error) && !(isRecord(error) && error.code === 'ECONNABORTED');

/** Milliseconds. */
const retryInterval = 10_000;
/**
 * Interval at which failed queries are repeated while they are on screen, as no event reports that a weak connection has
 * recovered. Failed further pages of a list are excluded: they load when the user scrolls.
 */
export const errorRetryInterval = ({ state }: { state: QueryState<unknown, unknown> }): number =>
  hasNoResponse(state.error) && !state.fetchMeta?.fetchMore ? retryInterval : Infinity;

/** Milliseconds for which responses are used without a new request, and errors are shown without a new attempt. */
export const defaultStaleTime = 1000;

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      staleTime: defaultStaleTime,
      // When offline, fail immediately instead of waiting for the connection.
      networkMode: 'always',
      refetchOnReconnect: true,
      refetchInterval: errorRetryInterval,
      // At most two retries: after half a second, and after another second.
      retry: (failures, error) => failures < 2 && isWorthRetrying(error),
      retryDelay: (failures) => 500 * (failures + 1),
      // Whether a newly opened view repeats a failed query. An error of the last second is shown instead.
      retryOnMount: ({ state }) => Date.now() - state.errorUpdatedAt > defaultStaleTime,
    },
  },
});
// `waitForQueries` collects these requests, to wait until they have finished.
queryClient.getQueryCache().subscribe((event) => {
  if (event.type === 'updated' && event.action.type === 'fetch') sentQueries$.next(event.query);
});
keepErrorsDuringRetries(queryClient);
// The library refetches when the app returns to the foreground.
focusManager.setEventListener((setShown) => {
  const subscription = getTradeDependencyInstance().appState.subscribe((state) =>
    setShown(state === AppState.enterToForeground),
  );
  return () => subscription.unsubscribe();
});
queryClient.mount();

userChange$.subscribe(() => queryClient.clear());

/** Starts with the session number, so that no user can see cached data of another one. */
export const sessionQueryKey = (key: ServerQuery<unknown>['key'], sessionNumber = getSessionNumber()) => [
  sessionNumber,
  ...key,
];

/** Cancels the request when all its views are gone. */
export const withAbortSignal = <Answer>(
  response: ReturnType<ServerQuery<Answer>['queryFn']>,
  signal: AbortSignal,
): Observable<Answer> => from(response).pipe(takeUntil(fromEvent(signal, 'abort')));

/** `sessionNumber`: the session for which a view was rendered. Defaults to the current one. */
export const toReactQueryOptions = <Answer>(
  { key, queryFn, staleTime }: ServerQuery<Answer>,
  sessionNumber?: number,
) => {
  const queryKey = sessionQueryKey(key, sessionNumber);
  return {
    queryKey,
    queryFn: ({ signal }: { signal: AbortSignal }): Promise<CachedResponse<Answer>> => {
      // Shows a value while later ones may follow. Marked as stale: if the request is cancelled now, the next view sends it again.
      const show = (answer: Answer) =>
        queryClient.setQueryData<CachedResponse<Answer>>(queryKey, { answer }, { updatedAt: 0 });
      return lastValueFrom(withAbortSignal(queryFn(), signal).pipe(tap(show))).then((answer) => ({ answer }));
    },
    ...(staleTime !== undefined && { staleTime }),
  };
};
