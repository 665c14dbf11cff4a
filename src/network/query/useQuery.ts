import {
  type InfiniteData,
  useInfiniteQuery,
  type QueryState,
  useQuery as useCachedQuery,
  type UseQueryResult,
} from '@tanstack/react-query';
import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { lastValueFrom } from 'rxjs';
import { useIsSeen } from '@/network/dependency/holder';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';
import {
  type CachedResponse,
  client,
  keyOf,
  optionsOf,
  type ServerQuery,
  tryAgain,
  withAbortSignal,
} from './cache';

// Hooks to request data. Data layers define queries, and views read the responses:
//
//     export const depositAddress = (coin: string): Question<Address> => ({
//       key: ['address', coin],
//       ask: () => Network.get({ url, data: { coin }, authType: AuthType.Access }),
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
  pollEvery?: number | ((last: Answer | undefined) => number | undefined);
  /** After a change of the key, shows the previous response until the new one has arrived or failed. */
  keepLast?: boolean;
  /** Shown while loading. */
  placeholder?: Answer;
}

const responseOf = <Answer>({ answer }: CachedResponse<Answer>) => answer;

export const useQuery = <Answer>(question: QueryOptions<Answer>): UseQueryResult<Answer, unknown> => {
  const { enabled, pollEvery, keepLast, placeholder } = question;
  const session = useSessionNumber();
  const isSeen = useIsSeen();
  const options = optionsOf(question, session);
  const { queryKey } = options;
  const intervalOf = (state: QueryState<CachedResponse<Answer>, unknown>) => {
    const interval = typeof pollEvery === 'function' ? pollEvery(state.data?.answer) : pollEvery;
    return Math.min(interval ?? Infinity, tryAgain({ state }));
  };
  // When the page becomes visible again, catch up on polling.
  const refetchIfDue = useEffectEvent(() => {
    const state = client.getQueryState<CachedResponse<Answer>, unknown>(queryKey);
    if (!state || Math.max(state.dataUpdatedAt, state.errorUpdatedAt) + intervalOf(state) > Date.now())
      return;
    void client.refetchQueries({ queryKey, exact: true, type: 'active' }, { cancelRefetch: false });
  });
  useEffect(() => {
    if (isSeen) refetchIfDue();
  }, [isSeen]);
  return useCachedQuery<CachedResponse<Answer>, unknown, Answer>(
    {
      ...options,
      enabled,
      refetchInterval: ({ state }) => isSeen && intervalOf(state),
      select: responseOf,
      placeholderData: (last, from) => {
        if (keepLast && last && from?.queryKey[0] === session) return last;
        return placeholder === undefined ? undefined : { answer: placeholder };
      },
    },
    client,
  );
};

interface PagedQuery<Page, Cursor> {
  key: ServerQuery<Page>['key'];
  /** Requests one page. */
  ask: (mark: Cursor) => ReturnType<ServerQuery<Page>['ask']>;
  firstMark: Cursor;
  /** Returns the cursor of the next page. At the end of the list: undefined, 0 or an empty text, as servers differ. */
  nextMark: (last: Page, pages: Page[]) => Cursor | undefined;
  enabled?: boolean;
  /** Milliseconds for which the cached pages are used without a new request. Default: 1000. */
  freshFor?: number;
}

const pagesIn = <Page>({ pages }: InfiniteData<Page>) => pages;

/** A list that loads page by page. `data` has the pages loaded so far, and `fetchNextPage` loads another. */
export const usePages = <Page, Cursor>(question: PagedQuery<Page, Cursor>) => {
  const { key, ask, firstMark, nextMark, enabled, freshFor } = question;
  const session = useSessionNumber();
  return useInfiniteQuery<Page, unknown, Page[], unknown[], Cursor>(
    {
      queryKey: [...keyOf(key, session), 'pages'],
      // The type is known: it comes from `firstMark` or `nextMark`.
      queryFn: ({ pageParam, signal }) => lastValueFrom(withAbortSignal(ask(pageParam as Cursor), signal)),
      initialPageParam: firstMark,
      getNextPageParam: (last, pages) => {
        const mark = nextMark(last, pages);
        return mark === '0' ? undefined : mark || undefined;
      },
      enabled,
      ...(freshFor !== undefined && { staleTime: freshFor }),
      select: pagesIn,
    },
    client,
  );
};
