import { Subject } from 'rxjs';

/** Emits after the form has opened a one-click position. */
export const positionOpened$ = new Subject<void>();
