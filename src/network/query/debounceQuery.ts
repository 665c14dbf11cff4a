import { defer, type Observable, switchMap, timer } from 'rxjs';

const delay = 300;

/** Debounces requests of a form. If the user types on, the query is cancelled before it is sent. */
export const debounceQuery =
  <Answer>(ask: () => Observable<Answer>) =>
  (): Observable<Answer> =>
    timer(delay).pipe(switchMap(() => defer(ask)));
