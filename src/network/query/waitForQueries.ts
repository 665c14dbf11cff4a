import { Subject } from 'rxjs';

/** Emits each query when its request is sent. */
export const sentQueries$ = new Subject<{ promise?: Promise<unknown> }>();

/**
 * Calls a function that refetches queries, and waits until all of them have finished. Has no dependency on the query cache, which
 * the first page doesn't load.
 */
export const waitForQueries = async (ask: () => unknown): Promise<void> => {
  const asked = new Set<{ promise?: Promise<unknown> }>();
  const subscription = sentQueries$.subscribe((question) => asked.add(question));
  const asking = ask();
  subscription.unsubscribe();
  await Promise.allSettled([asking, ...Array.from(asked, ({ promise }) => promise)]);
};
