import { named } from '@/network/named';

/** What the answers of a search are sorted into. */
export const SearchTab = named('All', 'Coin', 'Strategy', 'Kol');
export type SearchTab = keyof typeof SearchTab;
