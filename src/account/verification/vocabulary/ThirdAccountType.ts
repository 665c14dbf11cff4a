import { named } from '@/network/named';

/** The outside accounts with which a user can sign in. */
export const ThirdAccountType = named('apple', 'google', 'facebook', 'line', 'telegram');
export type ThirdAccountType = keyof typeof ThirdAccountType;
