import { defer, type Observable, switchMap, timer } from 'rxjs';

/** Milliseconds. */
const delay = 300;

/** Delays the request of a form. If the user types on, `useQuery` cancels the query before it is sent. */
export const debounceQuery =
  <Answer>(request: () => Observable<Answer>) =>
  (): Observable<Answer> =>
    timer(delay).pipe(switchMap(() => defer(request)));
