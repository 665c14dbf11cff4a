import { named } from '@/network/named';

/** Tabs of the search results. */
export const SearchTab = named('All', 'Coin', 'Strategy', 'Kol');
export type SearchTab = keyof typeof SearchTab;
