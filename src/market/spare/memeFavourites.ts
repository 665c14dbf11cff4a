// Spare: state of `SnarlowManager`, a separate list of favourite meme coins, which no page uses at present.

import { Subject } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { parseStored } from '@/network/store/json';
import { type Collect, readCollects } from './collectRequests';

/** Favourites in `SnarlowManager`, newest first. */
export const memeFavourites = createLiveValue<readonly Collect[]>([]);

/** Each event reloads the favourites. */
export const favouritesRefresh$ = new Subject<void>();

const { MEME_FAVOR_LIST } = LocalStorageKey;

const store = () => getTradeDependencyInstance().getLocalStorageV2();

/** Favourite meme coins of guests, stored on the device. */
export const guestFavourites = {
  read: (): Collect[] => readCollects(parseStored(store().getItem(MEME_FAVOR_LIST))),
  write: (list: readonly Collect[]) => store().setItem(MEME_FAVOR_LIST, JSON.stringify(list)),
};
