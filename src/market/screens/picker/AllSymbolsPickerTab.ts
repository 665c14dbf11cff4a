import { stringEnum } from '@/network/stringEnum';

/** Tabs of pages that contain the spot and the futures picker. */
export const AllSymbolsPickerTab = stringEnum('spot', 'futures');
export type AllSymbolsPickerTab = keyof typeof AllSymbolsPickerTab;
