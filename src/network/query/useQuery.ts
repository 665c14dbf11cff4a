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
import { type Answered, client, keyOf, optionsOf, type Question, tryAgain, untilGivenUp } from './cache';

// The one way to ask a server. A data layer names its questions, and views read the answers:
//
//     export const depositAddress = (coin: string): Question<Address> => ({
//       key: ['address', coin],
//       ask: () => Network.get({ url, data: { coin }, authType: AuthType.Access }),
//     });
//
//     const { data, isLoading, error, refetch } = useQuery(depositAddress('BTC'));
//
// Views that ask the same share one request and one answer. What is no view has `queries`. What changes something is no
// question: it goes through `Network` directly.

const watchUser = (onChange: () => void) => {
  const watching = userChange$.subscribe(onChange);
  return () => watching.unsubscribe();
};
/** Views ask anew for each user. */
const useUserTurn = () => useSyncExternalStore(watchUser, getSessionNumber);

interface ShownQuestion<Answer> extends Question<Answer> {
  /** Asks only while true. */
  enabled?: boolean;
  /** Asks again after so many milliseconds, while the page and the app are in front; the last answer can decide. */
  pollEvery?: number | ((last: Answer | undefined) => number | undefined);
  /** When the key changes, shows the last answer until the next one is there, or has failed: it belongs to another key. */
  keepLast?: boolean;
  /** Shown until there is an answer. */
  placeholder?: Answer;
}

const answerIn = <Answer>({ answer }: Answered<Answer>) => answer;

export const useQuery = <Answer>(question: ShownQuestion<Answer>): UseQueryResult<Answer, unknown> => {
  const { enabled, pollEvery, keepLast, placeholder } = question;
  const userTurn = useUserTurn();
  const isSeen = useIsSeen();
  const options = optionsOf(question, userTurn);
  const { queryKey } = options;
  const paceOf = (state: QueryState<Answered<Answer>, unknown>) => {
    const pace = typeof pollEvery === 'function' ? pollEvery(state.data?.answer) : pollEvery;
    return Math.min(pace ?? Infinity, tryAgain({ state }));
  };
  // Who comes back to a page is told at once what it would have asked for in the meantime.
  const catchUp = useEffectEvent(() => {
    const state = client.getQueryState<Answered<Answer>, unknown>(queryKey);
    if (!state || Math.max(state.dataUpdatedAt, state.errorUpdatedAt) + paceOf(state) > Date.now()) return;
    void client.refetchQueries({ queryKey, exact: true, type: 'active' }, { cancelRefetch: false });
  });
  useEffect(() => {
    if (isSeen) catchUp();
  }, [isSeen]);
  return useCachedQuery<Answered<Answer>, unknown, Answer>(
    {
      ...options,
      enabled,
      refetchInterval: ({ state }) => isSeen && paceOf(state),
      select: answerIn,
      placeholderData: (last, from) => {
        if (keepLast && last && from?.queryKey[0] === userTurn) return last;
        return placeholder === undefined ? undefined : { answer: placeholder };
      },
    },
    client,
  );
};

interface PagedQuestion<Page, Mark> {
  key: Question<Page>['key'];
  /** Asks for the page that a mark names: its number, or what the page before gave. */
  ask: (mark: Mark) => ReturnType<Question<Page>['ask']>;
  firstMark: Mark;
  /** The mark of the page behind the last one; at the end nothing, or what servers say instead: 0 or an empty text. */
  nextMark: (last: Page, pages: Page[]) => Mark | undefined;
  enabled?: boolean;
  /** For how many milliseconds who comes back finds them as they were. One second, unless said. */
  freshFor?: number;
}

const pagesIn = <Page>({ pages }: InfiniteData<Page>) => pages;

/** A list that grows page by page: `data` holds the pages so far, `fetchNextPage` brings another. */
export const usePages = <Page, Mark>(question: PagedQuestion<Page, Mark>) => {
  const { key, ask, firstMark, nextMark, enabled, freshFor } = question;
  const userTurn = useUserTurn();
  return useInfiniteQuery<Page, unknown, Page[], unknown[], Mark>(
    {
      queryKey: [...keyOf(key, userTurn), 'pages'],
      // Always what `firstMark` or `nextMark` gave.
      queryFn: ({ pageParam, signal }) => lastValueFrom(untilGivenUp(ask(pageParam as Mark), signal)),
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
