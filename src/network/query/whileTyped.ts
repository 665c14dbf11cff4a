import { defer, type Observable, switchMap, timer } from 'rxjs';

const pause = 300;

/** For questions about a form that is still being filled in: who types on gives the last one up before it is sent. */
export const whileTyped =
  <Answer>(ask: () => Observable<Answer>) =>
  (): Observable<Answer> =>
    timer(pause).pipe(switchMap(() => defer(ask)));
