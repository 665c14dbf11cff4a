import { Subject } from 'rxjs';

/** Emits each query when its request is sent. */
export const sentQueries$ = new Subject<{ promise?: Promise<unknown> }>();

/**
 * Calls a function that refetches queries, and waits until all requests that it sends before returning have finished. Has no
 * dependency on the query cache, which the first page doesn't load.
 */
export const waitForQueries = async (refetch: () => unknown): Promise<void> => {
  const queries = new Set<{ promise?: Promise<unknown> }>();
  const subscription = sentQueries$.subscribe((query) => queries.add(query));
  const refetching = refetch();
  subscription.unsubscribe();
  await Promise.allSettled([refetching, ...Array.from(queries, ({ promise }) => promise)]);
};
