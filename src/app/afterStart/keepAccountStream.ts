import { EMPTY, startWith, switchMap } from 'rxjs';
import { accountStream$ } from '@/account/stream/accountStream';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';

/** Keeps the account's stream open while the app is in front. Else each page that doesn't use it would close the connection. */
export const keepAccountStream = () =>
  getTradeDependencyInstance()
    .appState.pipe(
      startWith(AppState.enterToForeground),
      switchMap((state) => (state === AppState.enterToForeground ? accountStream$ : EMPTY)),
    )
    .subscribe({ error: () => {} });
