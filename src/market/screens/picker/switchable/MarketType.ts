import { named } from '@/network/named';

/** The markets that a list can belong to. `RWA` is that of tokens backed by something outside the blockchain. */
export const MarketType = named('SPOT', 'FUTURES', 'RWA');
export type MarketType = keyof typeof MarketType;

/** The two sides of a market whose pairs are traded as spot and as futures. */
export const SwitchableType = named('SPOT', 'FUTURES');
export type SwitchableType = keyof typeof SwitchableType;
