import { Subject } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import type { Collect } from './collectRequests';

/** The user's favourites as every screen shows them, the newest first. */
export const memeFavourites = createLiveValue<readonly Collect[]>([]);

/** Each event asks for the favourites anew. */
export const favouritesRefresh$ = new Subject<void>();
