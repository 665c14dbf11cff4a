import { named } from '@/network/named';

/** What a long press on a row offers: keep the pair or let it go, put it first, and arrange all favourites. */
export const FavMenu = named('changeFav', 'setTop', 'changeRank');
export type FavMenu = keyof typeof FavMenu;
