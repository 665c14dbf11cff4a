import { EMPTY, startWith, switchMap } from 'rxjs';
import { accountStream$ } from '@/account/stream/accountStream';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';

/** Some pages don't listen: who comes back from one finds the same lines, not new ones. */
export const keepAccountStream = () =>
  getTradeDependencyInstance()
    .appState.pipe(
      startWith(AppState.enterToForeground),
      switchMap((state) => (state === AppState.enterToForeground ? accountStream$ : EMPTY)),
    )
    .subscribe({ error: () => {} });
