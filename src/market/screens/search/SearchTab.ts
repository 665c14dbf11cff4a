import { stringEnum } from '@/network/stringEnum';

/** Tabs of the search results. */
export const SearchTab = stringEnum('All', 'Coin', 'Strategy', 'Kol');
export type SearchTab = keyof typeof SearchTab;
