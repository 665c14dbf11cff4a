import { BehaviorSubject, EMPTY, catchError, type Subscription, tap } from 'rxjs';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { fetchServerTime } from './fetchServerTime';
import { now, syncServerTime } from './now';

let requestSubscription: Subscription | undefined;

/** Whether the exchange has told its time: not yet, yes, or not even when asked. */
type ClockState = 'loading' | 'known' | 'failed';
const state$ = new BehaviorSubject<ClockState>('loading');

/** Keeps `now()` in step with the exchange's clock. */
export const TimestampManager = {
  getTimestamp: now,
  state$,

  /** Asks the servers for their time; a question that is still open is dropped. */
  updateTimestampOffset: () => {
    requestSubscription?.unsubscribe();
    if (state$.value === 'failed') state$.next('loading');
    requestSubscription = requestWithRetry(fetchServerTime, {
      name: '/timestamp/',
      maxRetryCount: 10,
      onRetry: () => state$.next('failed'),
    })
      .pipe(
        tap((time) => {
          if (time !== undefined) syncServerTime(time);
          state$.next(time === undefined ? 'failed' : 'known');
        }),
        catchError(() => EMPTY),
      )
      .subscribe();
  },

  /** Asks when the app has started, and each time it comes back to the foreground. */
  registerStateToUpdate: () => {
    const { multi, appState } = getTradeDependencyInstance();
    let isStarted = false;
    multi.subscribe(() => {
      isStarted = true;
      TimestampManager.updateTimestampOffset();
    });
    appState.subscribe((state) => {
      if (isStarted && state === AppState.enterToForeground) TimestampManager.updateTimestampOffset();
    });
  },
};
