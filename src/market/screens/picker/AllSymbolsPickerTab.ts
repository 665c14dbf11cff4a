import { named } from '@/network/named';

/** Tabs of pages that contain the spot and the futures picker. */
export const AllSymbolsPickerTab = named('spot', 'futures');
export type AllSymbolsPickerTab = keyof typeof AllSymbolsPickerTab;
