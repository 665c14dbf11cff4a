import { Subject } from 'rxjs';

/** Emits when a link opens a page. Views above the pages then close, as they would hide it. */
export const deepLinkOpened$ = new Subject<void>();
