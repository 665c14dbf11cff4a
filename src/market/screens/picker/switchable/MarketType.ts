import { named } from '@/network/named';

/** Markets of a list. `RWA`: tokens of real-world assets. */
export const MarketType = named('SPOT', 'FUTURES', 'RWA');
export type MarketType = keyof typeof MarketType;

/** The two ways in which some pairs can be traded. */
export const SwitchableType = named('SPOT', 'FUTURES');
export type SwitchableType = keyof typeof SwitchableType;
