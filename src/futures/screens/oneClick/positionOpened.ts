import { Subject } from 'rxjs';

/** Emits after the trade form has opened a one-click position. The list of positions then shows the open ones. */
export const positionOpened$ = new Subject<void>();
