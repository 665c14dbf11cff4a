import { focusManager, type Query, QueryClient, type QueryState } from '@tanstack/react-query';
import { from, fromEvent, lastValueFrom, type Observable, takeUntil, tap } from 'rxjs';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { isCodeMissing } from '@/network/isCodeMissing';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { asked$ } from './untilAnswered';

export interface Question<Answer> {
  /** Names the answer, from the general to the particular: `['address', coin, chain]`. */
  key: readonly unknown[];
  /** Values that come on the way, such as a stored copy, are shown at once; the last one is the answer. */
  ask: () => Observable<Answer> | Promise<Answer>;
  /** For how many milliseconds an answer serves others who ask the same. One second, unless said. */
  freshFor?: number;
}

/** "Nothing" is an answer too, and not the same as none. */
export interface Answered<Answer> {
  answer: Answer;
}

/** No server has answered, or none was asked yet. */
const isUnanswered = (error: unknown) =>
  (isRecord(error) && error.isUnknown === true) || isCodeMissing(error);

/** Asking again changes no refusal, and a question that has timed out was sent again already. */
const isWorthRetrying = (error: unknown) =>
  isUnanswered(error) && !(isRecord(error) && error.code === 'ECONNABORTED');

/** Milliseconds after which a question that no server has answered is asked again. */
const untilNextTry = 10_000;
/**
 * No event tells that a bad line is better: whoever still looks at a failed answer gets it without a tap. A further page that
 * failed waits for who scrolls on.
 */
export const tryAgain = ({ state }: { state: QueryState<unknown, unknown> }): number =>
  isUnanswered(state.error) && !state.fetchMeta?.fetchMore ? untilNextTry : Infinity;

/** For how many milliseconds an answer serves others who ask the same, and a failure those who come to see it. */
const fresh = 1000;

export const client = new QueryClient({
  defaultOptions: {
    queries: {
      staleTime: fresh,
      // Who is offline is told so, rather than waiting.
      networkMode: 'always',
      refetchOnReconnect: true,
      refetchInterval: tryAgain,
      retry: (failures, error) => failures < 2 && isWorthRetrying(error),
      retryDelay: (failures) => 500 * (failures + 1),
      retryOnMount: ({ state }) => Date.now() - state.errorUpdatedAt > fresh,
    },
  },
});
/**
 * A question that has failed stays failed while it is asked again: a view that stands where the answer is missing isn't taken
 * away by each try, to ask once more as soon as it is back. When nobody looks any more, the failure is forgotten.
 */
const failures = new WeakMap<Query, unknown>();
client.getQueryCache().subscribe((event) => {
  const { query } = event;
  const { status, errorUpdateCount } = query.state;
  if (event.type === 'observerRemoved' && query.getObserversCount() === 0) failures.delete(query);
  if (event.type !== 'updated') return;
  if (event.action.type === 'fetch') asked$.next(query);
  if (event.action.type === 'error') failures.set(query, event.action.error);
  const isAskedAgain = event.action.type === 'fetch' && status === 'pending' && errorUpdateCount > 0;
  if (isAskedAgain && failures.has(query)) query.setState({ status: 'error', error: failures.get(query) });
});
focusManager.setEventListener((setShown) => {
  const watching = getTradeDependencyInstance().appState.subscribe((state) =>
    setShown(state === AppState.enterToForeground),
  );
  return () => watching.unsubscribe();
});
client.mount();

userChange$.subscribe(() => client.clear());

/** Each begins with its user, so that nothing of one can be found by the next, however late it arrives. */
export const keyOf = (key: Question<unknown>['key'], turn = getSessionNumber()) => [turn, ...key];

/** Gives the question up when nobody waits for its answer any more. */
export const untilGivenUp = <Answer>(
  asking: ReturnType<Question<Answer>['ask']>,
  signal: AbortSignal,
): Observable<Answer> => from(asking).pipe(takeUntil(fromEvent(signal, 'abort')));

export const optionsOf = <Answer>({ key, ask, freshFor }: Question<Answer>, turn?: number) => {
  const queryKey = keyOf(key, turn);
  return {
    queryKey,
    queryFn: ({ signal }: { signal: AbortSignal }): Promise<Answered<Answer>> => {
      // Should the question be given up before its end, whoever comes next asks again.
      const show = (answer: Answer) =>
        client.setQueryData<Answered<Answer>>(queryKey, { answer }, { updatedAt: 0 });
      return lastValueFrom(untilGivenUp(ask(), signal).pipe(tap(show))).then((answer) => ({ answer }));
    },
    ...(freshFor !== undefined && { staleTime: freshFor }),
  };
};
