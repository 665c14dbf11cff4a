import { EMPTY, startWith, switchMap } from 'rxjs';
import { accountStream$ } from '@/account/stream/accountStream';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';

/**
 * Keeps the account stream connected while the app is in the foreground. It would otherwise reconnect on each page that uses it.
 */
export const keepAccountStream = () =>
  getTradeDependencyInstance()
    .appState.pipe(
      startWith(AppState.enterToForeground),
      switchMap((state) => (state === AppState.enterToForeground ? accountStream$ : EMPTY)),
    )
    // An error only ends this subscription: pages then connect themselves.
    .subscribe({ error: () => {} });
