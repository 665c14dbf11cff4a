import { Subject } from 'rxjs';

/** Each question, as it is sent to the servers. */
export const asked$ = new Subject<{ promise?: Promise<unknown> }>();

/**
 * Runs what asks again, and waits for all that it asks, whether or not it passes that on. The first page can use it: questions
 * themselves are loaded later.
 */
export const untilAnswered = async (ask: () => unknown): Promise<void> => {
  const asked = new Set<{ promise?: Promise<unknown> }>();
  const listening = asked$.subscribe((question) => asked.add(question));
  const asking = ask();
  listening.unsubscribe();
  await Promise.allSettled([asking, ...Array.from(asked, ({ promise }) => promise)]);
};
