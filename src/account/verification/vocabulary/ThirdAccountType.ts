import { stringEnum } from '@/network/stringEnum';

/** External providers for signing in. */
export const ThirdAccountType = stringEnum('apple', 'google', 'facebook', 'line', 'telegram');
export type ThirdAccountType = keyof typeof ThirdAccountType;
