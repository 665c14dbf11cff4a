import { named } from '@/network/named';

/** How a code can reach a phone. */
export const RadioVerifyType = named('SMS', 'VOICE');
export type RadioVerifyType = keyof typeof RadioVerifyType;
