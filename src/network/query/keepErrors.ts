import type { Query, QueryClient } from '@tanstack/react-query';

/**
 * Keeps the error of a failed query while it is repeated.
 *
 * The library would set a query without data back to "loading" for each attempt. Views that are only shown after an error would
 * then disappear, and appear again when the attempt fails. If such a view uses the same query, its return would start the next
 * attempt, without end.
 */
export const keepErrorsDuringRetries = (queryClient: QueryClient) => {
  /** Last error of each failed query that a view uses. */
  const lastErrors = new WeakMap<Query, unknown>();
  queryClient.getQueryCache().subscribe((event) => {
    const { query } = event;
    const { status, errorUpdateCount } = query.state;
    if (event.type === 'observerRemoved' && query.getObserversCount() === 0) lastErrors.delete(query);
    if (event.type !== 'updated') return;
    if (event.action.type === 'error') lastErrors.set(query, event.action.error);
    // The library first sets the status to `pending`, and then emits "fetch".
    const isRefetch = event.action.type === 'fetch' && status === 'pending' && errorUpdateCount > 0;
    if (isRefetch && lastErrors.has(query)) query.setState({ status: 'error', error: lastErrors.get(query) });
  });
};
