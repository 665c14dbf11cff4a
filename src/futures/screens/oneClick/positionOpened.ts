import { Subject } from 'rxjs';

/** The form above the positions has opened one. */
export const positionOpened$ = new Subject<void>();
