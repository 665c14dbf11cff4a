import { named } from '@/network/named';

/** What an address is typed for. */
export const SignType = named('signIn', 'signUp');
export type SignType = keyof typeof SignType;
