import { type InfiniteData, QueryObserver } from '@tanstack/react-query';
import {
  type CachedResponse,
  queryClient,
  type ServerQuery,
  sessionQueryKey,
  toReactQueryOptions,
} from './cache';

/** Access to cached queries outside of views. Keys also match all longer keys that start with them. */
export const queries = {
  /** Returns the cached response while it is fresh, otherwise sends a request. */
  fetch: async <Answer>(query: ServerQuery<Answer>): Promise<Answer> => {
    const options = toReactQueryOptions(query);
    // Registers an observer, as the request would be cancelled when its last view unmounts.
    const stopWaiting = new QueryObserver(queryClient, { ...options, enabled: false }).subscribe(() => {});
    try {
      return (await queryClient.fetchQuery(options)).answer;
    } finally {
      stopWaiting();
    }
  },
  /** Returns the cached response without a request. */
  read: <Answer>({ key }: ServerQuery<Answer>): Answer | undefined =>
    queryClient.getQueryData<CachedResponse<Answer>>(sessionQueryKey(key))?.answer,
  /** Whether any request is in progress. */
  isFetching: () => queryClient.isFetching() > 0,
  /** Marks responses as outdated, after a change. Visible ones are requested now, others when they are needed. */
  refresh: (key: ServerQuery<unknown>['key']) =>
    queryClient.invalidateQueries({ queryKey: sessionQueryKey(key) }),
  /**
   * Same as `refresh` for paged lists. They start again with their first page, which stays visible until the new one has loaded.
   */
  restart: (key: ServerQuery<unknown>['key']) => {
    queryClient.setQueriesData<InfiniteData<unknown>>(
      { queryKey: sessionQueryKey(key) },
      (last) => last && { pages: last.pages.slice(0, 1), pageParams: last.pageParams.slice(0, 1) },
    );
    return queries.refresh(key);
  },
  /** Removes cached responses. Visible queries return to their loading state. */
  drop: (key: ServerQuery<unknown>['key']) => queryClient.resetQueries({ queryKey: sessionQueryKey(key) }),
};
