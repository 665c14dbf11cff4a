import { stringEnum } from '@/network/stringEnum';

/** Markets of a list. `RWA`: tokens of real-world assets. */
export const MarketType = stringEnum('SPOT', 'FUTURES', 'RWA');
export type MarketType = keyof typeof MarketType;

/** The two ways in which some pairs can be traded. */
export const SwitchableType = stringEnum('SPOT', 'FUTURES');
export type SwitchableType = keyof typeof SwitchableType;
