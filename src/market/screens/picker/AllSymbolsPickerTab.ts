import { named } from '@/network/named';

/** The tabs of a page that holds the spot and the futures picker side by side. */
export const AllSymbolsPickerTab = named('spot', 'futures');
export type AllSymbolsPickerTab = keyof typeof AllSymbolsPickerTab;
