import { named } from '@/network/named';

/** Whether the user has bound an authenticator. */
export const OtpState = named('BOUND', 'UNBOUND');
export type OtpState = keyof typeof OtpState;
