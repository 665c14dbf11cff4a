import {
  type InfiniteData,
  useInfiniteQuery,
  type QueryState,
  useQuery as useCachedQuery,
  type UseQueryResult,
} from '@tanstack/react-query';
import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { lastValueFrom } from 'rxjs';
import { usePageVisibility } from '@/network/dependency/holder';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';
import {
  type CachedResponse,
  defaultStaleTime,
  errorRetryInterval,
  queryClient,
  type ServerQuery,
  sessionQueryKey,
  toReactQueryOptions,
  withAbortSignal,
} from './cache';

// Hooks to request data. Data layers define queries, and views read the responses:
//
//     export const depositAddress = (coin: string): ServerQuery<Address> => ({
//       key: ['address', coin],
//       queryFn: () => Network.get({ url, data: { coin }, authType: AuthType.Access }),
//     });
//
//     const { data, isLoading, error, refetch } = useQuery(depositAddress('BTC'));
//
// Views with the same query share one request. Outside of views, use `queries`. Changes don't belong here: see `src/change`.

const subscribeToUser = (onChange: () => void) => {
  const watching = userChange$.subscribe(onChange);
  return () => watching.unsubscribe();
};
/** Changes with the user, so that views request their data again. */
const useSessionNumber = () => useSyncExternalStore(subscribeToUser, getSessionNumber);

interface QueryOptions<Answer> extends ServerQuery<Answer> {
  /** Sends no request while false. */
  enabled?: boolean;
  /** Interval in milliseconds, or a function of the last response. Polling pauses while the page or the app is hidden. */
  refetchInterval?: number | ((last: Answer | undefined) => number | undefined);
  /** After a change of the key, shows the previous response until the new one has arrived or failed. */
  keepPreviousData?: boolean;
  /** Shown while loading. */
  placeholder?: Answer;
}

/** The cache wraps each response in an object, as `undefined` is a valid one. */
const responseOf = <Answer>({ answer }: CachedResponse<Answer>) => answer;

/**
 * When the page becomes visible again, requests data that is older than `lifetimeOf` returns, in milliseconds: the user may have
 * changed it on the page above or elsewhere. The last response stays on screen meanwhile. Returns whether the page is visible.
 */
const useRefetchOnReturn = <Response>(
  queryKey: readonly unknown[],
  lifetimeOf: (state: QueryState<Response, unknown>) => number,
): boolean => {
  const isSeen = usePageVisibility();
  const refetchIfDue = useEffectEvent(() => {
    const state = queryClient.getQueryState<Response, unknown>(queryKey);
    if (!state) return;
    const lastResponseAt = Math.max(state.dataUpdatedAt, state.errorUpdatedAt);
    const isCurrent = lastResponseAt + lifetimeOf(state) > Date.now();
    if (isCurrent) return;
    void queryClient.refetchQueries({ queryKey, exact: true, type: 'active' }, { cancelRefetch: false });
  });
  useEffect(() => {
    if (isSeen) refetchIfDue();
  }, [isSeen]);
  return isSeen;
};

export const useQuery = <Answer>(query: QueryOptions<Answer>): UseQueryResult<Answer, unknown> => {
  const { enabled, refetchInterval, keepPreviousData, placeholder } = query;
  const session = useSessionNumber();
  const options = toReactQueryOptions(query, session);
  const { queryKey } = options;
  /** Milliseconds until the next request, or `Infinity`. Failed queries are repeated even without a `refetchInterval`. */
  const intervalOf = (state: QueryState<CachedResponse<Answer>, unknown>) => {
    const interval =
      typeof refetchInterval === 'function' ? refetchInterval(state.data?.answer) : refetchInterval;
    return Math.min(interval ?? Infinity, errorRetryInterval({ state }));
  };
  const isSeen = useRefetchOnReturn<CachedResponse<Answer>>(queryKey, (state) =>
    Math.min(query.staleTime ?? defaultStaleTime, intervalOf(state)),
  );
  return useCachedQuery<CachedResponse<Answer>, unknown, Answer>(
    {
      ...options,
      enabled,
      refetchInterval: ({ state }) => isSeen && intervalOf(state),
      select: responseOf,
      placeholderData: (last, from) => {
        // Never shows data of another user.
        if (keepPreviousData && last && from?.queryKey[0] === session) return last;
        return placeholder === undefined ? undefined : { answer: placeholder };
      },
    },
    queryClient,
  );
};

interface PagedQuery<Page, Cursor> {
  key: ServerQuery<Page>['key'];
  /** Requests one page. */
  queryFn: (cursor: Cursor) => ReturnType<ServerQuery<Page>['queryFn']>;
  initialPageParam: Cursor;
  /** Returns the cursor of the next page. At the end of the list: undefined, 0 or an empty text, as servers differ. */
  getNextPageParam: (last: Page, pages: Page[]) => Cursor | undefined;
  enabled?: boolean;
  /** Milliseconds for which the cached pages are used without a new request. Default: 1000. */
  staleTime?: number;
}

const pagesIn = <Page>({ pages }: InfiniteData<Page>) => pages;

/** A list that loads page by page. `data` has the pages loaded so far, and `fetchNextPage` loads another. */
export const usePages = <Page, Cursor>(query: PagedQuery<Page, Cursor>) => {
  const { key, queryFn, initialPageParam, getNextPageParam, enabled, staleTime } = query;
  const session = useSessionNumber();
  const queryKey = [...sessionQueryKey(key, session), 'pages'];
  // Further pages contain older records, which rarely change, and each would take a request.
  useRefetchOnReturn<InfiniteData<Page>>(queryKey, ({ data }) =>
    data && data.pages.length > 1 ? Infinity : (staleTime ?? defaultStaleTime),
  );
  return useInfiniteQuery<Page, unknown, Page[], unknown[], Cursor>(
    {
      queryKey,
      // The type is known: it comes from `initialPageParam` or `getNextPageParam`.
      queryFn: ({ pageParam, signal }) =>
        lastValueFrom(withAbortSignal(queryFn(pageParam as Cursor), signal)),
      initialPageParam,
      getNextPageParam: (last, pages) => {
        const cursor = getNextPageParam(last, pages);
        return cursor === '0' ? undefined : cursor || undefined;
      },
      enabled,
      ...(staleTime !== undefined && { staleTime }),
      select: pagesIn,
    },
    queryClient,
  );
};
