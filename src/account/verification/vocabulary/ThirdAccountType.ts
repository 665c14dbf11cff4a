import { named } from '@/network/named';

/** External providers for signing in. */
export const ThirdAccountType = named('apple', 'google', 'facebook', 'line', 'telegram');
export type ThirdAccountType = keyof typeof ThirdAccountType;
