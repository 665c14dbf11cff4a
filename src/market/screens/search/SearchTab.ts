import { stringEnum } from '@/network/stringEnum';

/** Tabs of the search results. `Coin` lists pairs, `Strategy` suggested grid bots, and `Kol` experts of the community. */
export const SearchTab = stringEnum('All', 'Coin', 'Strategy', 'Kol');
export type SearchTab = keyof typeof SearchTab;
