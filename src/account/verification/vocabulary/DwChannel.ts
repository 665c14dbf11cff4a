import { named } from '@/network/named';

/** What a deposit and withdrawal quota is asked for. */
export const DwChannel = named('COIN');
export type DwChannel = keyof typeof DwChannel;
