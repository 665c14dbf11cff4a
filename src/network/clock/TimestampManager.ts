import { BehaviorSubject, EMPTY, catchError, type Subscription, tap } from 'rxjs';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { fetchServerTime } from './fetchServerTime';
import { now, syncServerTime } from './now';

let requestSubscription: Subscription | undefined;

/** `failed` also while a failed request is being repeated. */
type ClockState = 'loading' | 'known' | 'failed';
const state$ = new BehaviorSubject<ClockState>('loading');

/** Synchronizes `now()` with the exchange's clock. */
export const TimestampManager = {
  getTimestamp: now,
  state$,

  /** Requests the server time. Cancels a previous request. */
  updateTimestampOffset: () => {
    requestSubscription?.unsubscribe();
    if (state$.value === 'failed') state$.next('loading');
    requestSubscription = requestWithRetry(fetchServerTime, {
      name: '/timestamp/',
      maxRetryCount: 10,
      onRetry: () => state$.next('failed'),
    })
      .pipe(
        // `time` is undefined if the response contains none.
        tap((time) => {
          if (time !== undefined) syncServerTime(time);
          state$.next(time === undefined ? 'failed' : 'known');
        }),
        catchError(() => EMPTY),
      )
      .subscribe();
  },

  /** Synchronizes after start-up, and whenever the app returns to the foreground. */
  registerStateToUpdate: () => {
    const { multi, appState } = getTradeDependencyInstance();
    let isStarted = false;
    // Emits when the app has started.
    multi.subscribe(() => {
      isStarted = true;
      TimestampManager.updateTimestampOffset();
    });
    appState.subscribe((state) => {
      if (isStarted && state === AppState.enterToForeground) TimestampManager.updateTimestampOffset();
    });
  },
};
