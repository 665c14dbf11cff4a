import { type InfiniteData, QueryObserver } from '@tanstack/react-query';
import { type Answered, client, keyOf, optionsOf, type Question } from './cache';

/** The answers that views share, for whoever is no view. A key stands for all that begin with it. */
export const queries = {
  /** The answer, from the cache while it is fresh. */
  fetch: async <Answer>(question: Question<Answer>): Promise<Answer> => {
    const options = optionsOf(question);
    // The last view that leaves takes its request along, unless somebody else is known to wait.
    const stopWaiting = new QueryObserver(client, { ...options, enabled: false }).subscribe(() => {});
    try {
      return (await client.fetchQuery(options)).answer;
    } finally {
      stopWaiting();
    }
  },
  /** What is known, without asking. */
  read: <Answer>({ key }: Question<Answer>): Answer | undefined =>
    client.getQueryData<Answered<Answer>>(keyOf(key))?.answer,
  /** Some answer is on its way. */
  isAsking: () => client.isFetching() > 0,
  /** After a change: asks again what is shown now, and all else when it is next wanted. */
  refresh: (key: Question<unknown>['key']) => client.invalidateQueries({ queryKey: keyOf(key) }),
  /** The same for lists that grow page by page: each begins again with its first, which stays until the new one is there. */
  restart: (key: Question<unknown>['key']) => {
    client.setQueriesData<InfiniteData<unknown>>(
      { queryKey: keyOf(key) },
      (last) => last && { pages: last.pages.slice(0, 1), pageParams: last.pageParams.slice(0, 1) },
    );
    return queries.refresh(key);
  },
  /** Forgets the answers; what is shown now starts anew. */
  drop: (key: Question<unknown>['key']) => client.resetQueries({ queryKey: keyOf(key) }),
};
