import { map, type Observable } from 'rxjs';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';

/** Tells when the page is shown or hidden. */
export const visibilitySubject: Observable<{ isVisible: boolean }> =
  getTradeDependencyInstance().appState.pipe(
    map((state) => ({ isVisible: state === AppState.enterToForeground })),
  );
