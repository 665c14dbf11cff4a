import { Subject } from 'rxjs';

/** Tells that a page opens for somebody outside, wherever the user is: what stands above the pages would hide it. */
export const openedFromOutside$ = new Subject<void>();
